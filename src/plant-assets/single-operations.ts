/*
 * Puts together the named requests of two services, each marked as either changing or showing
 * plants and carrying the parameter names it requires. Two small builders put the service's prefix
 * before a request's name and mark it as a change unless told otherwise. The services spread such
 * a result into an entry and set `required` beside it, so one server operation can stand under
 * several names with different demands. All of it is built once, on import.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';

// What the server offers for single records. Nothing here asks for it: pages synchronise a whole site.

const plants = ['plants'] as const;
/**
 * Spread into an operation under their own keys, so a request carries either `changes` or `shows`,
 * not both.
 */
const changed = { changes: plants };
const shown = { shows: plants };

/**
 * A request that only reads has to pass `shown`; without it, it counts as a change.
 * `asset('DeleteAsset')` becomes `AssetManagement.DeleteAsset` with `changes: ['plants']`.
 */
const asset = (name: string, concern: typeof changed | typeof shown = changed) =>
  operation({ name: `AssetManagement.${name}`, ...concern });
/**
 * Creating and updating share this operation; the entries differ in that an update must also name
 * the ASSET_NO.
 */
const saveAsset = asset('SaveAssetDetails');
/**
 * One object stands under both activity entries, so whatever is altered here alters both.
 */
const saveActivity = { ...asset('SaveAssetActivity'), required: ['ASSET_NO'] } as const;

/**
 * In an entry the spread has to come first: `required` written after it wins over one that the
 * operation might bring.
 */
export const singleAssets = service({
  getAssetDetail: { ...asset('AssetDetails', shown), required: ['ASSET_NO', 'TQ_LOC'] },
  createAsset: { ...saveAsset, required: ['TQ_LOC'] },
  updateAsset: { ...saveAsset, required: ['TQ_LOC', 'ASSET_NO'] },
  copyAsset: { ...asset('CopyAssetDetails'), required: ['ASSET_NO'] },
  deleteAsset: { ...asset('DeleteAsset'), required: ['ASSET_NO'] },
  createAssetActivity: saveActivity,
  updateAssetActivity: saveActivity,
  deleteAssetActivity: { ...asset('DeleteAssetActivity'), required: ['ASSET_NO'] },
  createAssetHistory: { ...asset('SaveAssetHistory'), required: ['changeList'] },
  createAssetAttribute: { ...asset('SaveAssetAttribute'), required: ['ASSET_NO'] },
  deleteAssetAttribute: { ...asset('DeleteAssetAttribute'), required: ['attrList', 'ASSET_NO'] },
  getCustomerSiteInfo: { ...asset('GetCustomerSiteInfo', shown), required: ['TQ_LOC', 'CUSTOMER_NO'] },
});

const site = (name: string, concern: typeof changed | typeof shown = changed) =>
  operation({ name: `SiteProfileMaintenance.${name}`, ...concern });
const saveCertification = site('SaveRequiredCertification');
const saveDepartment = site('SaveSiteDepartment');
const saveLine = site('SaveSiteProdLine');
const saveMachine = site('SaveSiteMachine');
const saveComponent = site('SaveMachineComponent');
/**
 * Its update asks for a `storeList`, as the deletion does, where the other shared saves ask for
 * the key of one record.
 */
const saveStore = site('SaveSiteStore');

/**
 * Which key a request wants can't be told from its neighbours: deactivating a site takes
 * BU_CTL_NO, not SITE_ID, and departments, lines, machines, components and storerooms are deleted
 * by list, but a certification by its CERT_ID.
 */
export const siteProfileMaintenance = service({
  getSiteDetail: { ...site('SiteDetail', shown), required: ['SITE_ID'] },
  createSite: { ...site('CreateSite'), required: ['SITE_NAME'] },
  updateSite: { ...site('UpdateSite'), required: ['SITE_ID'] },
  deactivateSite: { ...site('DeactivateSite'), required: ['BU_CTL_NO'] },
  updateHoursOfOperation: { ...site('UpdateDailyHours'), required: ['SITE_ID'] },
  getSiteAgreement: { ...site('SiteAgreementDetails', shown), required: ['SITE_ID'] },
  saveSiteAgreement: { ...site('SaveCustSiteAgreement'), required: ['SITE_ID'] },
  createRequiredCertification: { ...saveCertification, required: ['SITE_ID'] },
  updateRequiredCertification: { ...saveCertification, required: ['SITE_ID', 'CERT_ID'] },
  deleteRequiredCertification: { ...site('DeleteRequiredCertification'), required: ['CERT_ID'] },
  addCustomerAccount: {
    ...site('AddSiteDetailCustAccounts'),
    required: ['CUSTOMER_NO', 'TQ_LOC', 'BU_CTL_NO'],
  },
  deleteCustomerAccount: { ...site('CustAccountDelete'), required: ['BU_CTL_NO'] },
  createDepartment: { ...saveDepartment, required: ['SITE_ID'] },
  updateDepartment: { ...saveDepartment, required: ['SITE_ID', 'DEPARTMENT_ID'] },
  deleteDepartment: { ...site('DeleteSiteDepartment'), required: ['departmentList'] },
  createProductionLine: { ...saveLine, required: ['SITE_ID'] },
  updateProductionLine: { ...saveLine, required: ['SITE_ID', 'PROD_LINE_ID'] },
  deleteProductionLine: { ...site('DeleteSiteProdLine'), required: ['prodLineList'] },
  getMachine: { ...site('SiteMachineDetail', shown), required: ['MACHINE_ID'] },
  createMachine: { ...saveMachine, required: ['SITE_ID'] },
  updateMachine: { ...saveMachine, required: ['SITE_ID', 'MACHINE_ID'] },
  deleteMachine: { ...site('DeleteSiteMachine'), required: ['machineList'] },
  createMachineComponent: { ...saveComponent, required: ['MACHINE_ID'] },
  updateMachineComponent: { ...saveComponent, required: ['MACHINE_ID', 'COMPONENT_SEQ_NO'] },
  deleteMachineComponent: { ...site('DeleteMachineComponent'), required: ['componentList'] },
  createStoreroom: { ...saveStore, required: ['STORE_ID'] },
  updateStorerooms: { ...saveStore, required: ['storeList'] },
  deleteStorerooms: { ...site('DeleteSiteStore'), required: ['storeList'] },
});
