import type { Figure, Step } from './bench';

const runs = 5;

const type = (name: string, text: string): Step => ({
  act: `document.querySelector('[name=${name}]').focus(); document.execCommand('insertText', false, '${text}')`,
  shown: [],
  pause: 2500,
});
const name = type('username', 'SALES');
const password = type('password', 'Torvek26');

const cards = [
  '.sales-performance-summary .amount',
  '.sales-insight-summary .amount',
  '.sales-plan-dashboard-widget .figure',
  '.call-plan-dashboard-widget .figure',
  '.leads-summary-widget .figure',
  '.alerts-widget-summary .figure',
  '.activities-widget-count b:not(:empty)',
  '.announcements .row',
];
const signIn: Step = {
  act: `[...document.querySelectorAll('.login button')].find((each) => each.innerText === 'Sign In').click()`,
  shown: cards,
  pause: 3000,
};

const open = (address: string, shown: string): Step => ({
  act: `location.hash = '${address}'`,
  shown: [shown],
  pause: 1000,
});
const pages = [
  open('activities/list', '.activities-view .row'),
  open('costsavings/list', '.cost-savings-view .row'),
  open('customer/detail/tx13/10000100_tx13', '.customer-detail .card .name'),
  open('leads/list', '.leads-view .row'),
];

const begin: Step = { act: '', shown: ['.login .button'], pause: 1000 };

/** The milliseconds until Home shows its first figure and its last card, and until each of the pages has opened. */
async function walk(typed: readonly Step[], fetchesAhead: boolean) {
  const times = await window.walk('login', [begin, ...typed, signIn, ...pages], fetchesAhead);
  const [home, ...opened] = times.slice(1 + typed.length);
  return [[Math.min(...home!)], [Math.max(...home!)], opened.flat()];
}

/** The fastest of each: a busy machine makes all slower, but not alike. */
const fastest = (walks: readonly number[][][], part: number) =>
  walks[0]![part]!.reduce((sum, _time, at) => sum + Math.min(...walks.map((each) => each[part]![at]!)), 0);

/** What staff wait for on a slow phone, against the same where nothing comes before it is needed. */
export async function run(): Promise<Figure[]> {
  const [ours, plain]: [number[][][], number[][][]] = [[], []];
  for (let round = 0; round < runs; round++) {
    // Who they are is known too late to fetch their first page meanwhile.
    plain.push(await walk([password, name], false));
    ours.push(await walk([name, password], true));
  }
  const [first, last, opened] = [0, 1, 2].map((part) => fastest(ours, part) / fastest(plain, part));
  return [
    {
      name: "Home's first figure, of the time without fetching ahead",
      value: first!,
      limit: 0.6,
    },
    { name: 'its last card', value: last!, limit: 0.6 },
    { name: 'the first opening of four pages', value: opened!, limit: 0.75 },
  ];
}
