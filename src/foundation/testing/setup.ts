/*
 * Loads the shared styles and ends each test by clearing away what it has mounted, then fails it
 * if components, bindings or uncaught errors are left.
 */
import { afterEach, expect } from 'vitest';
import '../../resources/tokens.css';
import '../../resources/components.css';
import '../component/container.css';
import { Base } from '../component/base';
import { forgetTaps } from '../controls/touch';
import { Watch } from '../reactive';
import { endMounted } from './mount';

const errors: string[] = [];
addEventListener('error', ({ message }) => errors.push(message));

/** What a test makes it ends; the next one starts on an empty page. */
afterEach(() => {
  endMounted();
  forgetTaps();
  const left = { components: Base.live, bindings: Watch.live, errors: errors.splice(0) };
  document.body.replaceChildren();
  Base.live = 0;
  Watch.live = 0;
  // Comes last: a failure throws here, and the resets above must have run for the next test.
  expect(left, 'left over').toEqual({ components: 0, bindings: 0, errors: [] });
});
