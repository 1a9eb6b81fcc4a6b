import { user } from '../data/session/current';
import { kinds, type KindName } from './kinds';

const siteWriters = ['CM_SITE_PROFILE_UPD'];
const siteReaders = ['CM_SITE_PROFILE_INQ', ...siteWriters];
const assetWriters = ['AT_ASSET_MGMT_UPD'];
const assetReaders = ['AT_ASSET_MGMT_INQ', ...assetWriters];

const isOfAssets = (name: KindName) => name === 'assets' || kinds[name].owner === 'ASSET_NO';

/** Whether the person may read the records of a kind; assets need a right of their own beside that to the site. */
export const maySee = (name: KindName) =>
  user.hasAccess(siteReaders) && (!isOfAssets(name) || user.hasAccess(assetReaders));

/** Whether they may change, create and delete them. */
export const mayChange = (name: KindName) =>
  user.hasAccess(siteWriters) && (!isOfAssets(name) || user.hasAccess(assetWriters));
