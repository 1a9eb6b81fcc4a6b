import { device } from '../device/device';
import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';
import { Saves } from '../data/record';
import { loadSiteValidCodes, loadValidCodes } from './code-lists';
import * as documents from './documents';
import { kindOf, kinds, type KindName, type RecordOf } from './kinds';
import { openSites } from './open-sites';
import { assetManagement } from './operations';
import type { PlantSite } from './plant-site';
import type { Asset } from './records/asset';
import type { Conflict } from './records/conflict';
import type { PlantRecord } from './records/fields';
import { removeStoredSite } from './remove-stored-site';
import { afterDecision, type SaveAction } from './sync/change-log';
import { apply, type Transaction } from './sync/edit';
import { failureTexts } from './sync/failure-texts';
import { cacheFile } from './sync/files';
import { pull } from './sync/pull';
import { push } from './sync/push';

const failed = { success: false } as const;

function refuse(message: string) {
  void notice.alert({ title: 'Error', message });
  return failed;
}

const siteOf = (record: PlantRecord): PlantSite =>
  record.within ?? openSites.find((record.get('PARENT_SITE_ID') ?? record.get('SITE_ID')) as string)!;

/** What a site shows at first, and its forms offer, also when the connection is gone later. */
async function prepare(site: PlantSite) {
  const logos = site.list('attachments').rows.filter(({ ENTITY }) => ENTITY === kinds.sites.image);
  await Promise.allSettled([...logos.map((each) => cacheFile(site, each)), loadSiteValidCodes(site)]);
}

/** A person decides about open conflicts, which the screens show; it ends when they are done or give up. */
let decide: (site: PlantSite) => Promise<void> = async () => {};

/** Pulls, so that nothing of somebody else's is written over, asks about conflicts, and sends. */
async function synchronise(site: PlantSite, records: () => readonly PlantRecord[], isWhole = false) {
  if (!(await site.inTurn(() => pull(site, failureTexts())))) return false;
  if (site.openConflicts.length) await decide(site);
  if (isWhole && site.openConflicts.length) {
    refuse('Not all conflicts have been resolved');
    return false;
  }
  return site.inTurn(() => push(site, records()));
}

/**
 * The data of plant assets, for the screens. Whatever fails has told the person; answers have the form that `submit`
 * expects.
 */
export const QEL = {
  ...documents,

  /** Tells the lists of sites that one has changed on this device. */
  saves: new Saves(),

  decideBy(next: typeof decide) {
    decide = next;
  },

  /**
   * Opens a site, up to date as far as the connection allows; null when it can't be had. Everybody who opens it holds
   * the same records, until `releaseSite`.
   */
  async syncSiteWithServer(siteId: string): Promise<PlantSite | null> {
    const site = openSites.hold(siteId);
    const uncover = holdMask();
    try {
      const isOpen = await site.inTurn(async () => {
        await site.load();
        if (!device.network.isOnline) return site.site.DOWNLOADED;
        await loadValidCodes();
        if (await pull(site)) await prepare(site);
        return site.site.DOWNLOADED;
      });
      if (isOpen) return site;
      if (!device.network.isOnline) refuse('Unable to load new site when offline.');
    } catch (error) {
      refuse((error as Error).message);
    } finally {
      uncover();
      QEL.saves.fire('saved', siteId);
    }
    openSites.release(site);
    return null;
  },

  releaseSite: (site: PlantSite) => openSites.release(site),

  /** A new record of a site, which only `saveSiteEntity` makes known to others. */
  createRecord<Name extends KindName>(site: PlantSite, name: Name, values: object = {}): RecordOf<Name> {
    const { model } = kinds[name];
    const ofSite = 'PARENT_SITE_ID' in model.table ? { PARENT_SITE_ID: site.id } : { SITE_ID: site.id };
    const isNumbered = model.idProperty !== 'id';
    const id = isNumbered ? { [model.idProperty]: crypto.randomUUID() } : {};
    return new model({ ...ofSite, ...id, ...values }) as RecordOf<Name>;
  },

  /**
   * Saves a new record, what has been changed in the copy of one, or its deletion. On a device that succeeds also when
   * the server can't be told yet; in a browser nothing has changed then. Answers the record that the site holds.
   */
  async saveSiteEntity(given: PlantRecord, action: SaveAction = 'update', why?: Transaction) {
    const site = siteOf(given);
    const applied = await site.inTurn(async () => {
      const done = apply(site, given, action, why);
      try {
        await site.store();
        return done;
      } catch (error) {
        done?.takeBack();
        refuse((error as Error).message);
        return failed;
      }
    });
    if (!applied) return refuse('No changes to save');
    if ('success' in applied) return applied;
    const { records, takeBack } = applied;
    if (device.network.isOnline || !device.isNative) await synchronise(site, () => records);
    QEL.saves.fire('saved', site.id);
    const isWaiting = records.some((record) => site.changeOf(record));
    if (!isWaiting || device.isNative) return { success: true, data: records[0] ?? given } as const;
    await site.inTurn(async () => {
      takeBack();
      await site.store();
    });
    return failed;
  },

  /** Synchronises a whole site, open or not. */
  async saveAllSiteEntities(siteId: string) {
    const site = openSites.hold(siteId);
    const uncover = holdMask();
    try {
      await site.inTurn(() => site.load());
      return { success: await synchronise(site, () => site.waiting, true) };
    } finally {
      uncover();
      openSites.release(site);
      QEL.saves.fire('saved', siteId);
    }
  },

  /** Takes a site off this device, with its files and with what was never sent. */
  async clearLocalSiteData(siteId: string) {
    if (!device.isNative) return;
    const uncover = holdMask();
    const open = openSites.find(siteId);
    const clear = async () => {
      await removeStoredSite(siteId);
      open?.clear();
    };
    await (open ? open.inTurn(clear) : clear()).catch(() => {});
    uncover();
    QEL.saves.fire('saved', siteId);
  },

  /** Takes one of the two values of a conflict; it goes to the server with the next push. */
  resolveConflict(site: PlantSite, conflict: Conflict, value: unknown) {
    return site.inTurn(async () => {
      const record = site.recordOf(conflict);
      if (!record) site.conflicts.remove(conflict);
      else {
        const { FIELD_NAME, SERVER_VALUE } = conflict;
        record.set({ [FIELD_NAME]: value });
        site.setChange(record, afterDecision(site.changeOf(record), FIELD_NAME, SERVER_VALUE, Date.now()));
        conflict.set({ ACCEPTED_VALUE: value, RESOLVED: true, RESOLVED_AT: new Date() });
      }
      await site.store();
    });
  },

  loadValidCodes,

  createAssetAttributeTemplate(asset: Asset, name: string) {
    const attributes = siteOf(asset)
      .below(asset, 'assetAttributes')
      .map(({ ATTRIBUTE_ID, ATTRIBUTE_VALUE }) => ({ ATTRIBUTE_ID, ATTRIBUTE_VALUE }));
    const params = { NAME: name, attrList: JSON.stringify(attributes) };
    return assetManagement.createAssetAttributeTemplate(params, { showServerError: true });
  },

  /** Gives an asset the attributes of a template: "A" of attributes, "I" of an item, "T" of the taxonomy. */
  async useAssetAttributeTemplate(asset: Asset, templateId: string, type: 'A' | 'I' | 'T') {
    const site = siteOf(asset);
    const params = { ASSET_NO: asset.ASSET_NO, TEMPLATE_ID: templateId, TYPE: type };
    const { success } = await assetManagement.consumeAttributeTemplate(params, { showServerError: true });
    return { success: success && (await site.inTurn(() => pull(site, { isForced: true }))) };
  },

  /** What the server calls the notebook and the files of a record. */
  getNotebookTypeFor: (record: PlantRecord) => kinds[kindOf(record)].notebook,
  getAttachmentTypeFor: (record: PlantRecord) => kinds[kindOf(record)].files,
};
