/*
 * Checks what a lead derives from its fields: its mode, the shipping address that mirrors the
 * billing one, the texts sent to the server, and the box that `areaAround` makes. Each test builds
 * its lead in memory, so no server is faked. How a lead begins matters: `Lead.read` takes a row as
 * the server writes it, mappings included.
 */
import { describe, expect, test } from 'vitest';
import { areaAround } from './area';
import { Lead } from './lead';

test('what has become of a lead follows its status and its account', () => {
  const modes = [
    ['CL', '1', 'converted'],
    ['CL', '', 'closed'],
    ['PR', '1', 'pending'],
    ['OU', '', 'open'],
    ['', '', 'open'],
  ];
  for (const [STATUS_CD, CUSTOMER_NO, mode] of modes)
    expect(new Lead({ STATUS_CD, CUSTOMER_NO }).LEAD_MODE).toBe(mode);
});

describe('the shipping address', () => {
  const row = { COMPANY_ADDRESS: '1 Pier', COMPANY_CITY: 'Chicago', CONTACT_PHONE: '3125550140' };

  test('is the billing address until another one is given, which begins as that', () => {
    // A null `USE_BILLING` is mapped to undefined, so the default `true` holds and the address
    // mirrors.
    const lead = Lead.read({ ...row, USE_BILLING: null, SHIP_TO_ADDRESS: '' });
    lead.SHIP_TO_ADDRESS = 'Elsewhere';
    lead.COMPANY_ADDRESS = '2 Pier';
    expect(lead.SHIP_TO_ADDRESS).toBe('2 Pier');
    expect(lead.getLeadConversionData()).not.toHaveProperty('SHIP_TO_ADDRESS');
    // From here the mirrored fields keep what they last held: "2 Pier" stays, although the company
    // moves to "3 Pier".
    lead.USE_BILLING = false;
    lead.SHIP_TO_CITY = 'Joliet';
    lead.COMPANY_ADDRESS = '3 Pier';
    const { SHIP_TO_ADDRESS } = lead.getLeadConversionData() as Record<string, string>;
    expect(JSON.parse(SHIP_TO_ADDRESS!)).toMatchObject({
      ADDR: '2 Pier',
      CITY: 'Joliet',
      PHONE: '3125550140',
    });
  });

  test('stays in place of the billing address when the lead, which has none yet, is read again', () => {
    const latest = { ...row, SHIP_TO_ADDRESS: '' };
    const lead = Lead.read(latest);
    lead.USE_BILLING = false;
    // `USE_BILLING` counts as modified, so the merge leaves out the `SHIP_TO_` names and the empty
    // address can't replace "1 Pier".
    lead.mergeRow(latest);
    expect(lead.SHIP_TO_ADDRESS).toBe('1 Pier');
  });

  test('stays as it comes from the server', () => {
    const lead = Lead.read({ ...row, USE_BILLING: false, SHIP_TO_ADDRESS: 'Dock 4' });
    expect([lead.SHIP_TO_ADDRESS, lead.deepClone().SHIP_TO_ADDRESS]).toEqual(['Dock 4', 'Dock 4']);
  });
});

test('a new customer is found by their name, though a phone has written its apostrophe', () => {
  const { COMPANY_NAME } = Lead.read({ COMPANY_NAME: 'O’NEILL – PAPER' }).getLeadConversionData();
  expect(COMPANY_NAME).toMatch(/^O'neill - Paper$/i);
});

test('interests are shown in the words of whoever asked and by the names that staff have chosen', () => {
  const lead = Lead.read({ MFR_INTEREST: 'the blue ones', MANUFACTURERS: [{ key: '7', name: 'HALVORN' }] });
  // A row without key and name adds no comma to the display and is left out of what is sent.
  lead.MANUFACTURERS.add({});
  expect(lead.MFR_INTEREST_DISPLAY).toBe('the blue ones, Halvorn');
  expect(lead.getCleanUpdateData()).toMatchObject({
    MANUFACTURERS: '[{"key":"7","name":"Halvorn"}]',
    PRODUCT_GROUPS: '[]',
  });
});

test('a distance makes a box around its middle, wider in degrees the further it is from the equator', () => {
  const chicago = { latitude: 41.88, longitude: -87.63 };
  const { latitudes, longitudes } = areaAround(chicago, 25)!;
  expect(latitudes.high - latitudes.low).toBeCloseTo(0.7236, 3);
  // At 41.88 degrees the cosine is about 0.745, so 0.7236 degrees of latitude become about 0.972
  // of longitude.
  expect(longitudes.high - longitudes.low).toBeCloseTo(0.7236 / Math.cos((41.88 * Math.PI) / 180), 3);
  expect([areaAround(chicago, 0), areaAround(null, 25)]).toEqual([null, null]);
});
