/*
 * Declares the server calls for sites, attachments, notebooks, asset templates and code lists.
 * Each entry names its server operation and states which parameters must be given and which data
 * it shows or changes; the data names link a change to the lists that show the same data.
 */
import * as server from '../data/operations';
import { operation, type AnyReply } from '../data/request/operation';
import { service } from '../data/request/service';

const upload = ['CM_SITE_PROFILE_UPD', 'AT_ASSET_MGMT_UPD'] as const;

/** What the server answers to one action of a push: a created record comes back as it is stored there. */
export type Answer = AnyReply & { readonly success?: boolean; readonly message?: string };

/**
 * Synchronizing gets a timeout of 60,000. In the reply to a push, ACTIONS may be absent and a
 * single answer may be null, so readers have to allow for both.
 */
export const siteProfile = service({
  syncSiteWithServer: operation({
    name: 'TMSiteProfile.SynchronizeSite',
    shows: [],
    required: ['SITE_ID'],
    options: { timeout: 60_000 },
  }),
  updateSite: operation({
    name: 'TMSiteProfile.PushSynchronizeSite',
    // Who sends a site tells of it once the answer is stored on this device.
    changes: [],
    required: ['ACTIONS'],
    reply: {} as { readonly ACTIONS?: readonly (Answer | null)[] },
  }),
});

/**
 * The keys written after a spread win: `required` and `rights` replace what the shared operation
 * has under these names and don't add to it.
 */
export const plantAttachments = service({
  getAttachments: { ...server.attachments, required: ['ctlNo', 'entity', 'tqLoc'] },
  attachFile: { ...server.attachFile, rights: upload },
});

export const plantNotebook = service({
  getNotebook: operation({
    name: 'Notebook.ItemNotebook',
    shows: ['notes'],
    required: ['tqLoc', 'itemNotebookNo', 'itemNotebook_Type'],
  }),
});

/**
 * Creating a template touches "templates", which both template lists below show; consuming one is
 * declared to change nothing.
 */
export const assetManagement = service({
  createAssetAttributeTemplate: operation({
    name: 'AssetManagement.SaveAssetAttributeTemplate',
    changes: ['templates'],
    adds: true,
    required: ['attrList', 'NAME'],
  }),
  consumeAttributeTemplate: operation({
    name: 'AssetManagement.ConsumeAttributeTemplate',
    changes: [],
    required: ['TEMPLATE_ID', 'ASSET_NO', 'TYPE'],
  }),
});

/** Lists that stores and code lists load. */
export const plantLists = {
  sites: operation({ name: 'SiteProfileMaintenance.SiteList', shows: ['plants'] }),
  storerooms: operation({
    name: 'Storeroom.Storerooms',
    shows: [],
    required: ['tqLoc'],
    params: { allLocations: false, openOnly: false, hasIssues: false },
  }),
  attributeTemplates: operation({ name: 'AttributeTemplateSearch.FastFind', shows: ['templates'] }),
  itemTemplates: operation({ name: 'ItemTemplateSearch.FastFind', shows: ['templates'] }),
  attributeCodes: operation({ name: 'AttributeSearch.FastFind', shows: [], params: { query: '' } }),
  customerStorerooms: operation({
    name: 'CustStoreroomsSearch.FastFind',
    shows: [],
    required: ['CUST_NUMBER_LIST', 'CUST_TQ_LOC_LIST'],
    params: { query: '' },
  }),
};
