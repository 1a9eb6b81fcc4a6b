/*
 * Lists the pages that change plant records, each under a path with the kinds it serves and a
 * function that builds it. That function gets the record at hand, takes a title from titleOf and
 * hands the record to a form as its original, all within an EditPage; pictures get a PicturePage
 * instead. New records take the way through creationPage, which fills in beginning values before
 * the form sees them.
 */
import type { Form } from '../../components/fields';
import { create, element, type Kind } from '../../foundation/component';
import { AssetInfo, AssetLocationInfo, AssetTagInfo, NewAssetInfo } from '../forms/asset-forms';
import * as forms from '../forms/forms';
import { wordFor, type KindName } from '../kinds';
import type { PageAbout, PagesAbout } from '../pages/found';
import { beginningIn, nameOf } from '../place';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';
import { withNames } from '../sync/carried-names';
import { EditPage } from './edit-page';
import { PicturePage } from './picture-page';

type Forms = Readonly<Partial<Record<KindName, Kind<Form>>>>;

/**
 * The keys count twice: they say which kinds have an edit page, and they find the form for it.
 * creationPage looks here too, so a kind that is missing here can't be created by it, except
 * assets, which have their own form.
 */
const information: Forms = {
  sites: forms.SiteInfo,
  departments: forms.DepartmentInfo,
  productionLines: forms.ProductionLineInfo,
  storerooms: forms.StoreroomInfo,
  machines: forms.MachineInfo,
  machineComponents: forms.MachineComponentInfo,
  assets: AssetInfo,
  assetAttributes: forms.AssetAttributeInfo,
};
const locations: Forms = { machines: forms.MachineLocationInfo, assets: AssetLocationInfo };

/** Where titles call a record otherwise than lists do. */
const titles: Readonly<Partial<Record<KindName, string>>> = {
  sites: 'Site Information',
  storerooms: 'Storeroom',
};
/**
 * The fixed titles win; a storeroom is "Storeroom" whatever its site says, while a machine gets
 * the site's word. The record must belong to a site, or this throws.
 */
const titleOf = (name: KindName, { within }: PlantRecord) => titles[name] ?? wordFor(within!.site, name);

/** Each kind with a form of its own has such a page. */
const editing = (of: Forms, ending = ''): PageAbout => ({
  of: Object.keys(of) as KindName[],
  isChange: true,
  page: ({ kind, record }) =>
    create(EditPage, {
      title: `Edit ${titleOf(kind, record)}${ending}`,
      subTitle: nameOf(record),
      form: element(of[kind]!, { original: record }),
    }),
});

/**
 * The page doesn't depend on the kind, so the entry for images can spread this one and widen its
 * kinds.
 */
const picture = (of: KindName): PageAbout => ({
  of: [of],
  isChange: true,
  page: ({ record }) => create(PicturePage, { record }),
});

/** Creates a record of a kind in a place, or as a part of another record. */
export function creationPage(kind: KindName, place: PlantRecord) {
  const site = place.within!;
  // A machine also says what its department and line are called.
  const values = withNames(site, QEL.createRecord(site, kind), beginningIn(place, kind));
  // The record is made twice: the first, empty one only helps to find the values, and this one
  // carries them into the form.
  const original = QEL.createRecord(site, kind, values);
  // A part is named after the record that it joins, anything else after the site.
  const isPart = kind === 'machineComponents' || kind === 'assetAttributes';
  return create(EditPage, {
    title: `${kind === 'assetAttributes' ? 'Add' : 'Create'} ${titleOf(kind, place)}`,
    subTitle: nameOf(isPart ? place : site.site),
    form: element(kind === 'assets' ? NewAssetInfo : information[kind]!, { original }),
  });
}

/** The pages that change a site or one of its records. */
export const editPages: PagesAbout = {
  edit: editing(information),
  'location/edit': editing(locations, ' Location'),
  'tag/edit': editing({ assets: AssetTagInfo }, ' Tag'),
  logo: picture('sites'),
  image: { ...picture('assets'), of: ['machines', 'assets'] },
  'components/:partId/edit': {
    of: ['machines'],
    isChange: true,
    // The title speaks of the machine, but the form changes its part.
    page: ({ record, part }) =>
      create(EditPage, {
        title: `Edit ${titleOf('machines', record)} Component`,
        subTitle: nameOf(record),
        form: element(forms.MachineComponentInfo, { original: part }),
      }),
  },
  'create/component': {
    of: ['machines'],
    isChange: true,
    page: ({ record }) => creationPage('machineComponents', record),
  },
  'attributes/add': {
    of: ['assets'],
    isChange: true,
    page: ({ record }) => creationPage('assetAttributes', record),
  },
};
