/*
 * Builds the pages that the alert routes open from the parts of their addresses. The lists and the
 * page of an alert are made at once, while the pages of a rule wait for the rule and make nothing
 * if none comes.
 */
import { user } from '../data/session/current';
import { create } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import './code-lists';
import { AlertPage } from './detail/alert-page';
import { type goToAlert, type goToAlerts, goToCreateRule, type goToRule } from './links';
import { AlertList } from './list/alert-list';
import { RuleList } from './maintenance/rule-list';
import { CreateAnyRule, CreateRule } from './rule/create-rule';
import { beginRule, loadRule } from './rule/load-rule';
import { RuleView } from './rule/rule-page';

/**
 * An empty location falls back to the person's current one and then to ''. Capitals are made last,
 * so 'tx1' in an address becomes 'TX1'.
 */
export const alertsPage = ({ tqLoc, partnerId }: AddressOf<typeof goToAlerts>) =>
  create(AlertList, {
    tqLoc: (tqLoc || user.currentRollup?.id || '').toUpperCase(),
    partnerId: partnerId || null,
  });

export const alertPage = ({ id: alertId }: AddressOf<typeof goToAlert>) => create(AlertPage, { alertId });

export const rulesPage = () => create(RuleList, { tqLoc: user.currentRollup?.id ?? '' });

export async function rulePage({ id }: AddressOf<typeof goToRule>) {
  const rule = await loadRule(id);
  return rule && create(RuleView, { rule });
}

/**
 * Any type but 'advanced', also a missing one, gives CreateRule. The page is handed its own
 * address, with the type and id it was opened by.
 */
export async function createRulePage(to: AddressOf<typeof goToCreateRule>) {
  const rule = await beginRule(to.id);
  const Page = to.type === 'advanced' ? CreateAnyRule : CreateRule;
  return rule && create(Page, { rule, route: goToCreateRule.hash(to) });
}
