/*
 * Supplies dashboard cards with sample figures for a sheet of specimens. One kind of card lays out
 * its figures between header and footer itself, the other replaces the display that its base class
 * has already placed. Each state is a function, which creates its card in a container of its own
 * when it is called.
 */
import { Container, create, define, element, type Given } from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { DashboardWidget, refresh, TemplateDisplay } from './dashboard-widget';
import { InfoDisplay, type Figure } from './figures';

class Plans extends define(DashboardWidget, {
  type: 'sheet_plans',
  settings: {
    widgetTitle: 'My Call Plans',
    btnAction: refresh,
    hasHelp: true,
    footerLink: 'VIEW FULL DETAILS',
  },
  eConfig: { figures: element(InfoDisplay) },
  eLayout: ['header', 'figures', 'footer'],
}) {}

/** Shows its data, and is one thing to tap. */
class Alerts extends define(TemplateDisplay, {
  type: 'sheet_alerts',
  settings: { widgetTitle: 'Alerts', btnAction: refresh },
  eConfig: { display: element(InfoDisplay) },
}) {}

const few: Figure[] = [
  { value: 14, label: 'ACTIVE CALL PLANS' },
  { value: 37, label: 'ACTIVE ACTIVITIES', tone: 'good' },
  { value: 5, label: 'PAST DUE ACTIVITIES', tone: 'bad' },
];
/**
 * No tone is given here: the first figure turns bad through its label and an amount above zero,
 * and 34.86 is rounded to 34.9%.
 */
const large: Figure[] = [
  { value: 1250000, label: 'BEYOND TERMS', format: 'money', symbol: '$' },
  { value: 34.86, label: 'GP', format: 'percent', symbol: '%', symbolAt: 'right' },
];

const card = (given: Given<Plans['$settings']>, rows: readonly (readonly Figure[])[]) => () => {
  const holder = create(Container);
  // The rows are settings of the nested display, so they go in under its name and not beside those
  // of the card.
  holder.add(Plans, { ...given, figures: { rows } });
  return holder;
};

/**
 * The empty state depends on undefined: a row that has no other value reads "No Data Found", where
 * null would read N/A.
 */
export default [
  {
    title: 'Card',
    isWide: true,
    states: {
      rest: card({}, [few]),
      long: card({ widgetTitle: 'Harrow Junction Distribution Center, North Yard' }, [few, large]),
      empty: card({ btnAction: null, hasHelp: false }, [[{ value: undefined }]]),
    },
  },
  {
    title: 'Card to tap',
    isWide: true,
    states: {
      rest: () => {
        const holder = create(Container);
        holder.add(Alerts, { display: { rows: [few] } });
        return holder;
      },
    },
  },
] satisfies Specimen[];
