/*
 * Turns an address inside a site into the component that shows it. A table pairs each address with
 * a check of rights and a function that builds the page; the first row that matches is used, and
 * its address later writes the page's own route. The site is the one already in view or is
 * synchronized first, and numbers from the address are exchanged for current ones before records
 * are looked up. A refused or unknown address gives null, a site that couldn't be had gives
 * undefined.
 */
import { user } from '../data/session/current';
import { device } from '../device/device';
import { bound, type Component, create, element } from '../foundation/component';
import { Address, type Opened, router } from '../foundation/router';
import { mayChange, maySee } from './access';
import { resolveConflicts } from './conflicts/resolve-conflicts';
import { creationPage, editPages } from './edit/pages';
import { kindNames, kinds, type KindName } from './kinds';
import { PlantAttachments } from './lists/plant-attachments';
import { PlantList } from './lists/plant-list';
import type { Found, PageAbout, PagesAbout } from './pages/found';
import { NotebookPage } from './pages/notebook-page';
import { type Aspect, RecordPage } from './pages/record-page';
import { idsOf, placeNamed, recordIn } from './place';
import type { PlantSite } from './plant-site';
import { QEL } from './qel';
import { SiteView } from './site/site-view';

const recordPage =
  (aspect: Aspect = '') =>
  ({ kind, record, place }: Found) =>
    create(RecordPage, { kind, record, place, aspect });

/**
 * The record from the address is handed on as the place, instead of the place that the address
 * names.
 */
const partsList =
  (part: KindName) =>
  ({ record }: Found) =>
    create(PlantList, { kind: part, place: record });

/**
 * Each name is appended to an address. An entry without `of` goes with the site and each kind that
 * has an address. `editPages` comes last, so its entry would win over one of the same name here.
 */
const about: PagesAbout = {
  location: { of: ['machines', 'assets'], page: recordPage('location') },
  tag: { of: ['assets'], page: recordPage('tag') },
  notes: { page: ({ record }) => create(NotebookPage, { record }) },
  attach: { page: ({ record }) => create(PlantAttachments, { record }) },
  components: { of: ['machines'], page: partsList('machineComponents') },
  attributes: { of: ['assets'], page: partsList('assetAttributes') },
  ...editPages,
};

interface Row {
  readonly kind: KindName;
  readonly address: Address<string, Readonly<Record<string, string>>>;
  /**
   * A function, since the table is built once at load while rights depend on who is signed in when
   * a page is opened.
   */
  readonly mayOpen: () => boolean;
  readonly page: (found: Found) => Component | null;
}

const row = (kind: KindName, path: string, page: Row['page'], isChange = false): Row => ({
  kind,
  address: new Address(`qel/sites/:siteId${path}`, {}),
  mayOpen: () => (isChange ? mayChange(kind) : maySee(kind)),
  page,
});

const isOf = (kind: KindName, { of }: PageAbout) => !of || of.includes(kind);

const rowsAbout = (kind: KindName, path: string) =>
  Object.entries(about)
    .filter(([, each]) => isOf(kind, each))
    .map(([name, { page, isChange }]) => row(kind, `${path}/${name}`, page, isChange));

/** All addresses inside a site, with who may open them. */
const rows: readonly Row[] = [
  row('sites', '', () => null),
  ...rowsAbout('sites', ''),
  ...kindNames.flatMap((kind) => {
    const { address } = kinds[kind];
    if (!address) return [];
    const { list, one } = address;
    // With the list "machines" and the single name "machine" this gives /machines, /machines/:id,
    // /create/machine and, from `about`, /machines/:id/notes and the like.
    return [
      row(kind, `/${list}`, ({ place }) => create(PlantList, { kind, place })),
      row(kind, `/${list}/:id`, recordPage()),
      row(kind, `/create/${one}`, ({ place }) => creationPage(kind, place), true),
      ...rowsAbout(kind, `/${list}/:id`),
    ];
  }),
];

interface Numbers {
  readonly siteId: string;
  readonly id?: string;
  readonly partId?: string;
}

/** Who comes to a site is asked about what it couldn't decide, unless they only read. */
const askAbout = (site: PlantSite) => void (mayChange('sites') && resolveConflicts(site));

/** Opens a page of a site: in the view of that site when it is seen, otherwise in a new one. */
export async function pageInSite(hash: string): Promise<Opened> {
  const found = rows.find(({ address }) => address.match(hash));
  if (!found?.mayOpen()) return null;
  const numbers = found.address.match(hash) as unknown as Numbers;
  const seen = router.view?.visiblePage?.up(SiteView)?.getSite();
  // Where the row has no page, a callback is returned instead of null, because null already means
  // that the address may not be opened.
  if (seen?.id === numbers.siteId) return pageFor(found, seen, numbers, hash) ?? (() => askAbout(seen));
  const site = await QEL.syncSiteWithServer(numbers.siteId);
  if (!site) return undefined;
  const view = create(SiteView, { site });
  const page = pageFor(found, site, numbers, hash);
  if (page) void view.addItem(page);
  else view.onFirstSeen(() => askAbout(site));
  return view;
}

function pageFor({ kind, address, page }: Row, site: PlantSite, given: Numbers, hash: string) {
  // The server may have numbered only now, with the site's opening, what was made here.
  const numbers = Object.entries(given).map(([name, number]) => [name, site.numberNow(number)]);
  const { id, partId, ...places }: Numbers = Object.fromEntries(numbers);
  const record = id ? recordIn(site, kind, id) : site.site;
  const place = placeNamed(site, { ...places });
  const part = recordIn(site, 'machineComponents', partId);
  // A part that can't be found makes the whole address missing, even if the record it belongs to
  // exists.
  const isMissing = !record || (partId && !part);
  // A picture that waits there would lead people to an empty page with each sign-in.
  if (isMissing) device.camera?.takeMissed({ page: hash, person: user.userId });
  const made = isMissing ? create(RecordPage, { kind, place }) : page({ kind, record, place, part });
  if (!made) return null;
  made.setBeside(element(SiteView, { site }));
  if (record) made.keep(QEL.beAt(site, record));
  // Records made here get another number from the server.
  const route = () =>
    address.write({
      siteId: site.id,
      ...(id && { id: (record?.id as string) ?? id }),
      ...(partId && { partId: part?.COMPONENT_SEQ_NO ?? partId }),
      ...idsOf(place),
    });
  // If machine 3 has become 10510, a picture kept for /machines/3/attach now waits at
  // /machines/10510/attach, where the page will look for it.
  device.camera?.moveMissed({ page: hash, person: user.userId }, route());
  made.setRoute(bound(route) as never);
  return made;
}
