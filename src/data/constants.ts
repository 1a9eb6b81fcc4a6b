export const PHONE = 'Phone';
export const TABLET = 'Tablet';

/** Levels of the organisation, which are also the roles in which staff act. */
export const ROLE = {
  EXEC: 'EXEC',
  CORP: 'CORP',
  GROUP: 'GRP',
  DIVISION: 'DIV',
  REGION: 'REG',
  TEAM: 'TEAM',
  BRANCH: 'BRCH',
} as const;
export type Role = (typeof ROLE)[keyof typeof ROLE];

/** Levels below and beside the organisation, in sales figures. */
export const LEVEL = {
  CUSTOMER: 'CUST',
  CORP_CUSTOMER: 'CORPCUST',
  PROJECTS: 'PROJ',
  REP: 'REP',
  PRODUCT_GROUP: 'PRD_GRP',
} as const;

export const TEAM_ROLE = { CAM: 'CAM', SPV: 'SPV', OSV: 'OSV' } as const;
export const TEAM_TYPE = { OSV: 1, SPV: 2, CAM: 4 } as const;

export const USER = { GUEST: 'GUEST', TQ_COM: 'TQCOM', ULDA: 'ULDA' } as const;
export type UserType = (typeof USER)[keyof typeof USER];

/** Branch number of web-store customers without a real branch. */
export const VIRTUAL_BRANCH = 'EB99';
/** Item number of whatever isn't in the catalogue. */
export const UNCATALOGUED = '99999999';

export const MODE = { ONLINE: 'ONLINE', OFFLINE: 'OFFLINE' } as const;
export type Mode = (typeof MODE)[keyof typeof MODE];

export const LANG = { ENGLISH: 'en', FRENCH: 'fr', SPANISH: 'es' } as const;
export const CREDIT = { VISA: 'VISA', MASTER_CARD: 'MAST', AMERICAN_EXPRESS: 'AMEX' } as const;
export const CRUD_ACTIONS = { CREATE: 'C', READ: 'R', UPDATE: 'U', DELETE: 'D' } as const;
