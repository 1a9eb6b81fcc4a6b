import { Container, create, define, element, type Given } from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { DashboardWidget, refresh } from './dashboard-widget';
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

const few: Figure[] = [
  { value: 14, label: 'ACTIVE CALL PLANS' },
  { value: 37, label: 'ACTIVE ACTIVITIES', tone: 'good' },
  { value: 5, label: 'PAST DUE ACTIVITIES', tone: 'bad' },
];
const large: Figure[] = [
  { value: 1250000, label: 'BEYOND TERMS', format: 'money', symbol: '$' },
  { value: 34.86, label: 'GP', format: 'percent', symbol: '%', symbolAt: 'right' },
];

const card = (given: Given<Plans['$settings']>, rows: readonly (readonly Figure[])[]) => () => {
  const holder = create(Container);
  holder.add(Plans, { ...given, figures: { rows } });
  return holder;
};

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
] satisfies Specimen[];
