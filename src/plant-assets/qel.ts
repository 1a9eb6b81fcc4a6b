import { outdated } from '../components/list/outdated';
import { sendNew } from '../components/send-new';
import { changes } from '../data/changes';
import { device } from '../device/device';
import { holdMask } from '../data/request/view-mask';
import { user } from '../data/session/current';
import { isHeard } from '../data/session/is-heard';
import { ofTeam } from '../data/session/place-of-page';
import { quiet, unnoticed } from '../data/session/silent';
import { since } from '../foundation/since';
import { loadSiteValidCodes, loadValidCodes } from './code-lists';
import * as documents from './documents';
import { kindOf, kinds, type KindName, type RecordOf } from './kinds';
import { openSites } from './open-sites';
import { assetManagement } from './operations';
import type { PlantSite } from './plant-site';
import type { Asset } from './records/asset';
import type { Conflict } from './records/conflict';
import type { PlantRecord } from './records/fields';
import { changePicture, deletePicture, finishPictures, picturesOf } from './pictures';
import { removeStoredSite } from './remove-stored-site';
import {
  decideBy,
  deviceTrouble,
  orRefused,
  refuse,
  saveSiteEntity,
  shownAnyway,
  siteOf,
  synchronise,
} from './save';
import { valuesWith } from './sync/carried-names';
import { afterDecision } from './sync/change-log';
import type { TemplateType } from './stores';
import { correctHistory } from './sync/edit';
import { cacheFile } from './sync/files';
import { dropInactive, isInactive } from './sync/merge';
import { pull } from './sync/pull';

/** Milliseconds after which somebody sees what this device has of a site, whatever is new. */
const PATIENCE = 5000;

/** Milliseconds after which a device may lack what was done to an open site elsewhere. */
const WHILE = 600_000;

/** For what is new beside what people see already: they look for it there, also once they have signed in again. */
const beside = { ...quiet, mask: false };

/** What somebody has begun with a record goes on when they leave its site. */
const during =
  <R extends PlantRecord, Rest extends readonly unknown[], T>(
    step: (record: R, ...rest: Rest) => Promise<T>,
  ) =>
  (record: R, ...rest: Rest) =>
    openSites.during(siteOf(record), () => step(record, ...rest));

const listsMissing =
  'Some lists, such as groups and statuses, could not be loaded. Please open the site again before you go where there is no connection: nothing can be chosen from them there.';

/** What a site shows at first, and its forms offer, also when the connection is gone later. */
async function prepare(site: PlantSite) {
  const logos = site.list('attachments').rows.filter(({ ENTITY }) => ENTITY === kinds.sites.image);
  // Lists that got no answer before the site did are asked for once more.
  const lists = loadValidCodes();
  await Promise.allSettled([...logos.map(cacheFile), loadSiteValidCodes(site), lists]);
  await shownAnyway(
    site,
    site.inTurn(() => site.store()),
  );
  if (device.isNative && device.network.isOnline && !(await lists)) refuse(listsMissing);
}

/** What is new comes while people look at the site already, where the connection is too slow for it. */
async function bringLater(site: PlantSite) {
  await shownAnyway(
    site,
    site.aside((signal) => pull(site, { ...beside, signal })),
  );
  await prepare(site);
  changes.tell('plants');
}

/** Random, but lists have what was made here in the order in which it was made, behind what has a number. */
function newKey() {
  const time = `f${Date.now().toString(16)}`;
  return `${time.slice(0, 8)}-${time.slice(8)}${crypto.randomUUID().slice(13)}`;
}

/**
 * The data of plant assets, for the screens. Whatever fails has told the person; answers have the form that `submit`
 * expects.
 */
export const QEL = {
  createAttachment: (given: documents.NewAttachment) =>
    openSites.during(siteOf(given.owner), () => documents.createAttachment(given)),
  uploadAttachment: during(documents.uploadAttachment),
  loadAttachments: during(documents.loadAttachments),
  loadNotebook: during(documents.loadNotebook),
  picturesOf,
  changePicture: during(changePicture),
  deletePicture: during(deletePicture),
  saveSiteEntity: during(saveSiteEntity),
  decideBy,

  /**
   * Opens a site, up to date as far as the connection allows; null when it can't be had. Everybody who opens it holds
   * the same records, until `releaseSite`.
   */
  async syncSiteWithServer(siteId: string): Promise<PlantSite | null> {
    const site = openSites.hold(siteId);
    const giveUp = new AbortController();
    const { signal } = giveUp;
    const givenUp = new Promise((resolve) => signal.addEventListener('abort', resolve));
    const uncover = holdMask(undefined, () => giveUp.abort());
    let timer: ReturnType<typeof setTimeout> | undefined;
    try {
      await site.inTurn(() => site.load());
      if (site.site.DOWNLOADED) timer = setTimeout(() => giveUp.abort(), PATIENCE);
      // A new site may take a minute to come: where nobody answers, people don't wait for that.
      const isOnline =
        device.network.isOnline && (!device.isNative || site.site.DOWNLOADED || (await isHeard()));
      if (isOnline) {
        await Promise.race([loadValidCodes(), givenUp]);
        await shownAnyway(
          site,
          site.inTurn(() => pull(site, { signal })),
        );
      }
      if (site.site.DOWNLOADED) {
        site.site.set(ofTeam(user));
        timer ??= setTimeout(() => giveUp.abort(), PATIENCE);
        const isBehind = isOnline && signal.aborted;
        const finish = () => (isBehind ? bringLater(site) : prepare(site));
        await Promise.race([openSites.during(site, finish), givenUp]);
        return site;
      }
      if (!isOnline && !signal.aborted) refuse('Unable to load new site when offline.');
    } catch {
      refuse(deviceTrouble);
    } finally {
      clearTimeout(timer);
      uncover();
      changes.tell('plants');
    }
    openSites.release(site);
    return null;
  },

  /** Whoever got no answer to what they have created in a browser looks whether it is there. */
  async lookForUnanswered(site: PlantSite) {
    if (site.unanswered.size) await site.aside((signal) => pull(site, { ...beside, signal }));
  },

  /**
   * Others go on with a site whose pages stay open, as does the same person on another device. A phone comes back from
   * each picture that it takes, maybe on a poor line: it asks after a while only. What somebody is asked about a conflict
   * stays as they have seen it.
   */
  async followOthers(site: PlantSite) {
    if (site.openConflicts.length) return;
    const isDue = !device.isNative || (device.network.isOnline && since(site.pulledAt) > WHILE);
    if (isDue)
      await shownAnyway(
        site,
        site.aside((signal) => pull(site, { ...unnoticed, signal })),
      );
  },

  releaseSite: (site: PlantSite) => openSites.release(site),

  /** A new record of a site, which only `saveSiteEntity` makes known to others. */
  createRecord<Name extends KindName>(site: PlantSite, name: Name, values: object = {}): RecordOf<Name> {
    const { model } = kinds[name];
    const ofSite = 'PARENT_SITE_ID' in model.table ? { PARENT_SITE_ID: site.id } : { SITE_ID: site.id };
    const isNumbered = model.idProperty !== 'id';
    const id = isNumbered ? { [model.idProperty]: newKey() } : {};
    return new model({ ...ofSite, ...id, ...values }) as RecordOf<Name>;
  },

  /** Somebody is at a page about a record of a site; answers how to say that they have left it. */
  beAt(site: PlantSite, record: PlantRecord): () => void {
    const leave = site.see(record);
    return () => {
      leave();
      if (!isInactive(record)) return;
      const dropped = site.inTurn(async () => {
        dropInactive(site);
        await site.store();
      });
      void orRefused(dropped);
    };
  },

  /** Synchronises a whole site, open or not. */
  async saveAllSiteEntities(siteId: string) {
    const site = openSites.hold(siteId);
    const uncover = holdMask();
    try {
      await site.inTurn(() => site.load());
      const success = await synchronise(site, () => site.waiting, true);
      await finishPictures(site);
      return { success };
    } catch {
      return refuse(deviceTrouble);
    } finally {
      uncover();
      openSites.release(site);
      changes.tell('plants');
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
    changes.tell('plants');
  },

  /** Takes one of the two values of a conflict; it goes to the server with the next push. */
  resolveConflict(site: PlantSite, conflict: Conflict, value: unknown) {
    const decided = site.inTurn(async () => {
      const record = site.recordOf(conflict);
      if (!record) site.conflicts.remove(conflict);
      else {
        const { FIELD_NAME, SERVER_VALUE } = conflict;
        record.set(valuesWith(site, record, FIELD_NAME, value));
        site.setChange(record, afterDecision(site.changeOf(record), FIELD_NAME, SERVER_VALUE, Date.now()));
        correctHistory(site, record, conflict);
        conflict.set({ ACCEPTED_VALUE: value, RESOLVED: true, RESOLVED_AT: new Date() });
      }
      await site.store();
      return { success: true } as const;
    });
    return orRefused(decided);
  },

  loadValidCodes,

  createAssetAttributeTemplate(asset: Asset, name: string) {
    const attributes = siteOf(asset)
      .below(asset, 'assetAttributes')
      .map(({ ATTRIBUTE_ID, ATTRIBUTE_VALUE }) => ({ ATTRIBUTE_ID, ATTRIBUTE_VALUE }));
    const params = { NAME: name, attrList: JSON.stringify(attributes) };
    return sendNew('template', asset, (options) =>
      assetManagement.createAssetAttributeTemplate(params, options),
    );
  },

  /** Gives an asset the attributes of a template. */
  useAssetAttributeTemplate: during(async (asset: Asset, templateId: string, type: TemplateType) => {
    const site = siteOf(asset);
    // The server gives them to assets that it knows.
    if (asset.IS_LOCAL && !(await synchronise(site, () => [asset]))) return { success: false };
    const params = { ASSET_NO: asset.ASSET_NO, TEMPLATE_ID: templateId, TYPE: type };
    const { success, fate } = await assetManagement.consumeAttributeTemplate(params);
    // Whoever got no answer is told to look whether they have arrived.
    const texts = success ? outdated : beside;
    if (success || fate === 'unknown') await site.inTurn(() => pull(site, { isForced: true, ...texts }));
    return { success };
  }),

  /** What the server calls the notebook and the files of a record. */
  getNotebookTypeFor: (record: PlantRecord) => kinds[kindOf(record)].notebook,
  getAttachmentTypeFor: (record: PlantRecord) => kinds[kindOf(record)].files,
};
