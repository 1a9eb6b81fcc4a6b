/*
 * Offers the dialogs and the load mask as specimens, one for each entry of a record from title to
 * opening function. The dialog functions drop their promises, as no answer is used here.
 */
import type { Specimen } from '../testing/specimen';
import { mask } from './mask';
import { alert, confirm, showError } from './messages';
import { prompt } from './prompt';

/**
 * Serves as title and as each of 30 numbered lines, to show both wrapping and a message of great
 * height.
 */
const long = 'Larkfield Paper and Packaging Company of Ridgeport, Second Drying Section';

const screens: Record<string, () => unknown> = {
  Question: () =>
    void confirm({
      title: 'Remove Item',
      message: 'Are you sure you wish to remove this item from the cart',
    }),
  'Something failed': () => void showError(['Company Name', 'Phone Number']),
  'Long text': () =>
    void alert({ title: long, message: Array.from({ length: 30 }, (_, line) => `${line + 1}. ${long}`) }),
  'Asks for a text': () => void prompt({ title: 'New List', message: 'Name it', placeholder: 'List name' }),
  'The whole screen waits': () => mask(),
};

export default Object.entries(screens).map(([title, screen]): Specimen => ({ title, screen }));
