/*
 * Offers three ways to find branches: a typed postal code, the place where the device is, and a
 * list of states for a country. The first two end in searchNear, which settles the country and
 * goes to the address of the result. The third goes straight to the address of the country's
 * states. Nothing is fetched here but the postal code of the device's position.
 */
import { device } from '../../device/device';
import { notice } from '../../data/request/notice';
import { referenceData } from '../../data/reference-data';
import { session } from '../../data/session/current';
import { FieldRow, PlainText } from '../../components/fields';
import { pages } from '../../components/pages';
import { unlessLeft } from '../../components/unless-left';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { goToNearBranches, goToStates } from '../links';
import { postalCodeAt } from './map-service';
import './search-form.css';

const isAbroad = () => session.env !== 'BRELDA';

/** The corporate code of the country whose postal codes look like this; the sister company has one country. */
const countryOf = (postalCode: string) => (!isAbroad() || /^\d{5}(-\d{4})?$/.test(postalCode) ? '1' : '2');

/**
 * An empty postal code goes nowhere. The country is guessed from the text only where the caller
 * gives none: "77002" yields "1", while "K1A 0B1" yields "2" abroad.
 */
const searchNear = (zip: string, code = countryOf(zip)) => zip && goToNearBranches({ code, zip });

async function postalCodeHere() {
  // The button that leads here depends on device.position, on which the assertion relies. A
  // position that can't be had becomes null and then a message that people can read.
  const position = await device.position!.get(10_000).catch(() => null);
  if (!position) throw new Error('Unable to retrieve current position.');
  return postalCodeAt(position);
}

class PostalCode extends define(PlainText, {
  type: 'postal_code_search',
  settings: { placeholder: 'Zip / Postal Code', autocomplete: 'postal-code' },
}) {
  static enterKey = 'go';
}

class CountryButton extends define(Button, {
  type: 'country_button',
  settings: { kind: 'onward', code: '1' },
}) {
  static bindings = bindings<CountryButton>({
    text: (me) => referenceData.getBranchStatesByCorpCode(me.getCode()).label ?? '',
    handler: (me) => () => goToStates({ code: me.getCode() }),
  });
}

/** Looks for the branches around a postal code or the device, or in a country. */
export class BranchSearch extends define(Container, {
  type: 'branch_search',
  settings: { title: 'Locations', scrollable: true },
  eConfig: {
    ways: element(Container, { cls: 'form' }),
    near: element(FieldRow),
    txtZip: element(PostalCode),
    btnSearch: element(Button, { text: 'Go', kind: 'steel' }),
    btnHere: element(Button, { icon: 'crosshairs', label: 'Where I am' }),
    unitedStates: element(CountryButton, { code: '1' }),
    canada: element(CountryButton, { code: '2' }),
    mexico: element(CountryButton, { code: '3' }),
    footer: element(Footer),
    btnCancel: element(Button, { text: 'Cancel', handler: () => pages.uncover() }),
  },
  eLayout: [
    {
      name: 'ways',
      children: [
        { name: 'near', children: ['txtZip', 'btnSearch', 'btnHere'] },
        'unitedStates',
        'canada',
        'mexico',
      ],
    },
    { name: 'footer', children: ['btnCancel'] },
  ],
}) {
  static bindings = bindings<BranchSearch>({
    btnSearch: { handler: (me) => () => me.search() },
    btnHere: { when: () => !!device.position, handler: (me) => () => me.searchHere() },
    canada: isAbroad,
    mexico: isAbroad,
  });

  protected override ready() {
    super.ready();
    this.getTxtZip()!.on('action', () => void this.search());
  }

  search() {
    return searchNear(this.getTxtZip()!.getValue().trim());
  }

  async searchHere() {
    const tell = async ({ message }: Error) => void (await notice.alert({ title: 'Error', message }));
    // After a failure the alert is shown and the result is undefined, so no search follows.
    const found = await unlessLeft(postalCodeHere()).catch(tell);
    // There, postal codes look like those of the United States.
    const isInMexico = found?.country === 'MX';
    // A Mexican code such as "64000" would pass for one of the United States, hence the explicit
    // "3". Undefined, unlike null, lets the default parameter work out the country.
    if (found) await searchNear(found.zip, isInMexico ? '3' : undefined);
  }
}
