/*
 * Pins down how city lines, telephone numbers and labels read when parts are missing or oddly
 * written. Shown and dialled forms are checked apart: in these cases a bare ten-digit number, or
 * one behind +1, is regrouped for reading, while other numbers stay as written.
 */
import { expect, test } from 'vitest';
import { nothing } from '../../foundation/component';
import { cityLine, dialled, phoneLink, phoneText } from './contact';
import { labelled } from './labelled';

test('the server may write nothing in place of a city', () => {
  // A missing city or state leaves its comma standing, but with neither the line is empty.
  expect([cityLine(null, 'TX', '76701'), cityLine('Waco', null), cityLine(null)]).toEqual([
    ', TX 76701',
    'Waco,',
    '',
  ]);
});

test('a telephone number of another country keeps all its digits', () => {
  expect(
    ['5550140031', '+1 555-014-0031', '+52 (55) 1234-5678', '+49 89 12345', '5550140031 x12', null].map(
      phoneText,
    ),
  ).toEqual(['(555) 014-0031', '(555) 014-0031', '+52 (55) 1234-5678', '+49 89 12345', '5550140031 x12', '']);
  expect(phoneText('(+43) 5354 76')).toBe('(+43) 5354 76');
  // The bracketed zero is for calls within a country, so behind a country code it goes: `+61 (0)2
  // 5550 1234` is dialled as `+61255501234`.
  const dials = ['(555) 014-0031', '+52 (55) 1234-5678', '+61 (0)2 5550 1234', '', null].map(dialled);
  expect(dials).toEqual(['5550140031', '+525512345678', '+61255501234', '', '']);
  expect(['(+43) 5354 76', 'Tel. +43 (0)5354 76'].map(dialled)).toEqual(['+43535476', '+43535476']);
});

test('a telephone number may come as a number', () => {
  expect([phoneText(5550140031), dialled(5550140031)]).toEqual(['(555) 014-0031', '5550140031']);
});

test.each(['555-014-0031 x12', '(555) 014 0031, Ext. 12', 'Tel. 555/014-0031 #12', '5550140031;12'])(
  'of %s the extension is no part of the number that is dialled',
  (phone) => expect(dialled(phone)).toBe('5550140031'),
);

test('what somebody has written in place of a telephone number is no link', () => {
  expect(phoneLink('see Bob')).toBe(nothing);
});

test('a label stands only where its value is known', () => {
  expect(['Ann', '', null].map((name) => labelled('By', name))).toEqual(['By: Ann', '', '']);
});
