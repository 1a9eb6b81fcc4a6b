import logo from './pictures/logo.svg?raw';
import mark from './pictures/mark.svg?raw';

/** The company's name and its mark, for whatever has no picture of its own. */
export const pictures = { logo, mark };
