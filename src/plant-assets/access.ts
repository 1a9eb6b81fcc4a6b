import { user } from '../data/session/current';
import { kinds, type KindName } from './kinds';
import { seesSites, siteWriters } from './site-access';

const assetWriters = ['AT_ASSET_MGMT_UPD'];
const assetReaders = ['AT_ASSET_MGMT_INQ', ...assetWriters];

const isOfAssets = (name: KindName) => name === 'assets' || kinds[name].owner === 'ASSET_NO';

/** Whether the person may read the records of a kind; assets need a right of their own beside that to the site. */
export const maySee = (name: KindName) => seesSites() && (!isOfAssets(name) || user.hasAccess(assetReaders));

/** Whether they may change, create and delete them. */
export const mayChange = (name: KindName) =>
  user.hasAccess(siteWriters) && (!isOfAssets(name) || user.hasAccess(assetWriters));
