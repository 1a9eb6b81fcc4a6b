/*
 * Keeps the access codes for sites and asks the current user.
 */
import { user } from '../data/session/current';

export const siteWriters = ['CM_SITE_PROFILE_UPD'];

export const seesSites = () => user.hasAccess(['CM_SITE_PROFILE_INQ', ...siteWriters]);
