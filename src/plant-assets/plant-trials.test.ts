/*
 * Plays twenty random steps of somebody at a plant whose requests often fail, and checks that the
 * server ends up with what they meant. Each step notes its intended outcome in `meant` before it
 * acts through `QEL`, while the replacement sender decides the fate of each request. Afterwards
 * the line is good again, the site is synchronised, and both this device and a fresh one are
 * compared with `meant`. One seed feeds all the dice, for the steps as for the failures.
 */
import { expect, test } from 'vitest';
import { random } from '../../service/company/random.ts';
import { sendWith } from '../data/request/transport';
import { temporary } from '../device/temporary';
import { trials } from '../foundation/testing/trials';
import type { PlantSite } from './plant-site';
import { QEL } from './qel';
import { change, deviceOfSomebody, MILL, newNote, open, withPlants } from './testing';

const world = withPlants();

/** All that the trials change at a site; whatever is there twice counts twice. */
function saidOf(site: PlantSite): string[] {
  // Machines marked as deleted are left out here, as deleted files are below, so a removal that is
  // still waiting to be sent already counts as done on this device.
  const machines = site.list('machines').rows.filter(({ DELETED }) => !DELETED);
  const ofMachines = machines.flatMap((machine) => {
    const notes = site.below(machine, 'notebooks').map(({ NOTEBOOK_TEXT }) => `note ${NOTEBOOK_TEXT}`);
    const files = site.below(machine, 'attachments').filter(({ DELETED }) => !DELETED);
    const named = files.map(({ ENTITY, USER_FILE }) => `${ENTITY} ${USER_FILE}`);
    // Gives lines such as "Lathe3 serial V3" or "Lathe3 note V9": the machine's name, a kind, then
    // the value. `mean` builds the same form, so the two must change together.
    return [`serial ${machine.SERIAL_NO}`, ...notes, ...named].map(
      (each) => `${machine.MACHINE_DESCR} ${each}`,
    );
  });
  const assets = site
    .list('assets')
    .rows.map(({ ASSET_NO, BAY_LOCATION }) => `${ASSET_NO} bay ${BAY_LOCATION}`);
  return [...ofMachines, ...assets].toSorted();
}

/** Twenty steps of somebody at a plant whose line is poor; answers how what the server has differs from what they meant. */
async function findDifference(seed: number) {
  const dice = random(seed);
  const log: string[] = [];
  const ann = deviceOfSomebody();
  let site = await open();
  // What the site has from the start is meant as well, so losing any of it also fails the trial.
  let meant = saidOf(site);
  let isPoor = true;
  /** What reaches the server only after its sender has given up. */
  const late: (() => Promise<unknown>)[] = [];
  const arrive = async () => {
    // Each one leaves the queue before it is awaited, so none is carried twice.
    while (late.length) await late.shift()!();
  };
  const restore = sendWith(async (url, init) => {
    // A late request gets there just before the next one, when its sender has been told that it
    // failed and may have changed the same record again.
    await arrive();
    const isBroken = isPoor && dice.chance(/Push|AttachFile/.test(url) ? 0.45 : 0.1);
    // "lost" reaches the server but its answer doesn't come back, "unsent" never gets there, and
    // "late" gets there after the failure. The sender sees the same error for all three and can't
    // tell them apart.
    const fate = isBroken ? dice.pick(['lost', 'lost', 'unsent', 'late']) : 'answered';
    log.push(`  ${url.split('.').at(-1)} is ${fate}`);
    // Without the sender's signal, a request that is carried late can't be cancelled by a sender
    // who has stopped waiting.
    const carry = () => world.practice.carry(url, { ...init, signal: null });
    if (fate === 'late') late.push(carry);
    const reply = fate === 'answered' || fate === 'lost' ? await carry() : null;
    if (!reply || fate === 'lost') throw new TypeError('Failed to fetch');
    return reply;
  });
  temporary(restore);
  /** What was said under a name is something else from now on, or nothing. */
  const mean = (name: string, ...now: readonly string[]) => {
    log.push(`${name} ${now.join()}`);
    // The space after the name keeps "Lathe1" from also matching "Lathe12 serial V12". A bare
    // machine name with no values, as in `remove`, drops its serial, notes and files at once.
    meant = [
      ...meant.filter((each) => !each.startsWith(`${name} `)),
      ...now.map((each) => `${name} ${each}`),
    ];
  };
  const filesOf = (name: string) =>
    meant.filter((each) => each.startsWith(`${name} sitemach `)).map((each) => each.split(' ').at(-1)!);

  for (let step = 1; step <= 20; step++) {
    world.later();
    // Few, so that much is changed again before anybody has answered.
    const machines = site.list('machines').rows.filter(({ DELETED }) => !DELETED);
    // The first or the last machine; with a single one, both are the same.
    const machine = dice.pick([machines[0]!, machines.at(-1)!]);
    const name = machine.MACHINE_DESCR;
    const value = `V${step}`;
    const photo = new File([value], `${value}.jpg`, { type: 'image/jpeg' });
    const steps = {
      async serial() {
        mean(`${name} serial`, value);
        await change(machine, { SERIAL_NO: value });
      },
      async asset() {
        const asset = site.list('assets').rows[0]!;
        mean(`${asset.ASSET_NO} bay`, value);
        await change(asset, { BAY_LOCATION: value });
      },
      async create() {
        mean(`Lathe${step}`, `serial ${value}`);
        const made = { MACHINE_DESCR: `Lathe${step}`, SERIAL_NO: value };
        await QEL.saveSiteEntity(QEL.createRecord(site, 'machines', made), 'create');
      },
      async remove() {
        // Only machines made during the trial go, so those there from the start remain and the
        // list above doesn't run empty. For the others the step does nothing.
        if (!name.startsWith('Lathe')) return;
        mean(name);
        await QEL.saveSiteEntity(machine, 'delete');
      },
      async attach() {
        // Files add up, so the earlier names are said again; a picture, below, replaces the one
        // before.
        mean(`${name} sitemach`, ...filesOf(name), `${value}.jpg`);
        await QEL.createAttachment({ owner: machine, file: photo });
      },
      async picture() {
        mean(`${name} machlogo`, `${value}.jpg`);
        await QEL.changePicture(machine, photo);
      },
      async note() {
        mean(`${name} note`, value);
        // A machine has one note here: the first step creates it, later ones change its text.
        const [note] = site.below(machine, 'notebooks');
        if (note) await change(note, { NOTEBOOK_TEXT: value });
        else {
          const made = newNote(site, value);
          made.set({ NOTEBOOK_NO: machine.MACHINE_ID });
          await QEL.saveSiteEntity(made, 'create');
        }
      },
      async network() {
        ann.connect(dice.pick(['online', 'online', 'offline']));
      },
      async restart() {
        // The site is let go before the restart and opened anew, and `site` is replaced because
        // later steps and the final comparison read from it.
        QEL.releaseSite(site);
        ann.restart();
        site = await open();
      },
      async synchronise() {
        await QEL.saveAllSiteEntities(MILL);
      },
    };
    await dice.pick(Object.values(steps))();
  }
  // This comes first, so that nothing sent from here on fails; then the late requests arrive,
  // before the last synchronising rather than after it.
  isPoor = false;
  ann.connect('online');
  await arrive();
  for (let times = 0; times < 2; times++) {
    world.later();
    await QEL.saveAllSiteEntities(MILL);
  }
  // Read before the release; the second device then opens the site for itself, which shows what
  // the server has.
  const here = saidOf(site);
  QEL.releaseSite(site);
  deviceOfSomebody();
  const there = saidOf(await open());
  const wanted = meant.toSorted();
  // Whole sorted lists are compared, so a record that was created twice fails the trial even
  // though its text is wanted.
  const isArrived = [here, there].every((said) => said.join('\n') === wanted.join('\n'));
  const beside = (said: readonly string[]) => said.filter((each) => !wanted.includes(each));
  return isArrived
    ? null
    : {
        here: beside(here),
        there: beside(there),
        missing: wanted.filter((each) => !there.includes(each)),
        log,
      };
}

test.each(trials())(
  'what somebody does at a plant is at the server in the end, whichever answers are lost: %d',
  async (seed) => {
    expect(await findDifference(seed)).toBeNull();
  },
);
