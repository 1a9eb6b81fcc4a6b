import bearing from './pictures/bearing.svg?raw';
import belt from './pictures/belt.svg?raw';
import block from './pictures/block.svg?raw';
import chain from './pictures/chain.svg?raw';
import coupling from './pictures/coupling.svg?raw';
import gear from './pictures/gear.svg?raw';
import grease from './pictures/grease.svg?raw';
import logo from './pictures/logo.svg?raw';
import mark from './pictures/mark.svg?raw';
import motor from './pictures/motor.svg?raw';
import seal from './pictures/seal.svg?raw';

/** Line drawings of what is sold, for whatever has no photograph, and the company's name and mark. */
export const pictures = { bearing, belt, block, chain, coupling, gear, grease, logo, mark, motor, seal };
