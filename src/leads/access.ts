import { user } from '../data/session/current';

/** A higher right brings the lower ones along. */
const rights = {
  /** To see leads, and to change them. */
  userInq: ['LM_USER_INQ', 'LM_USER_UPD', 'LM_APPR_INQ', 'LM_APPR_UPD'],
  userUpd: ['LM_USER_UPD', 'LM_APPR_UPD'],
  /** To see what waits for an approval. */
  apprInq: ['LM_APPR_INQ', 'LM_APPR_UPD'],
};

export const { userInq: readers, userUpd: writers } = rights;

export const hasUserInq = () => user.hasAccess(rights.userInq);
export const hasUserUpd = () => user.hasAccess(rights.userUpd);
export const hasApprInq = () => user.hasAccess(rights.apprInq);
