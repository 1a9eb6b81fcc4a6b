/*
 * Measures what one click on the keypad of a count page costs in a group of 50 items and in one of
 * 5000. Both pages are built before the race, stand in the document together while their steps
 * take turns, and are ended afterwards. The large group may take twice the time per key of the
 * small one.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import '../src/components/list/list.css';
import { Container, create } from '../src/foundation/component';
import { settle } from '../src/foundation/reactive';
import { GroupPage } from '../src/counts/page/group-page';
import { Group } from '../src/counts/records/group';
import { race, type Figure } from './bench';

/** A group of so many items on the page where it is counted, with a finger on its keys. */
function counting(size: number) {
  const countGroup = new Group({ NAME: 'Aisle C', PLAN_TYPE: 'CYCLE COUNT', GROUP_ID: String(size) });
  countGroup.ITEMS.loadRawData(
    Array.from({ length: size }, (_, at) => ({
      TQNO: `10013A${10_000 + at}`,
      ITEM_NO: String(10_000_000 + at),
      DESCRIPTION: `Ball bearing ${at}`,
      TYPE: 'S',
      PAGE_NO: String(Math.floor(at / 25)),
      LINE_NO: String(at % 25),
    })),
  );
  countGroup.ITEMS.offerChoices([]);
  // As high as a tablet: only the rows in view are drawn.
  const view = create(Container, { layout: 'card', height: 768 });
  const page = view.insert(create(GroupPage, { countGroup }));
  document.body.append(view.el);
  const keys = [...page.el.querySelectorAll<HTMLElement>('.keypad .key:not(.word)')];
  const named = (name: string) =>
    keys.find((key) => key.textContent!.trim() === name || key.ariaLabel === name)!;
  const step = () => {
    // Four entries and as many deletions: these eight clicks are the 8 by which perKey divides, so
    // the two must change together.
    for (const name of ['1', '2', '+', '6', 'Delete', 'Delete', 'Delete', 'Delete']) {
      named(name).click();
      settle();
    }
  };
  return { step, end: () => view.end() };
}

export function run(): Figure[] {
  const [few, many] = [counting(50), counting(5000)];
  const times = race({ few: few.step, many: many.step }, 101);
  few.end();
  many.end();
  // From milliseconds per step to microseconds per click: a step of 2 ms is 250 µs a key.
  const perKey = (time: number) => (time / 8) * 1000;
  return [
    { name: 'a key among 50 items', value: perKey(times.few), unit: ' µs' },
    { name: 'a key among 5000 items', value: perKey(times.many), limit: perKey(times.few) * 2, unit: ' µs' },
  ];
}
