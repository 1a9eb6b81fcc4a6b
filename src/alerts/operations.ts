/*
 * Describes the requests about alerts and the rules that raise them: the name of each on the
 * server, the fields it needs, the rights, and the kinds of data it shows or changes. Lists,
 * searches and the single alert are operations of their own, which a store or record can take as
 * its source, while alertService gathers those that are called as methods. The words in shows and
 * changes are shared between operations, so 'alerts' and 'alert rules' must be spelled alike
 * throughout.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';
import type { RuleReply, RuleType } from './rule/rule';

/** Who hears of what matters to them. */
export const rights = ['AM_ALERTS_UPD'];

/**
 * Names both kinds of data, because a change to a rule can bear on the alerts as well as a change
 * to the alerts themselves.
 */
export const alertList = operation({
  name: 'AlertsManagement.Alerts',
  shows: ['alerts', 'alert rules'],
  count: 'total_count',
  rights,
});
/**
 * The Alert record has this as its source and ID as its key, which is why no other field is
 * required.
 */
export const alertDetail = operation({
  name: 'AlertsManagement.Alert',
  changes: ['alerts'],
  required: ['ID'],
  rights,
  options: { failureMessage: 'There was a problem loading the alert.' },
});
/**
 * The empty shows ties this list to none of the kinds of data that operations here change. The
 * same holds for the other lists and searches that have it.
 */
export const alertStatuses = operation({ name: 'AlertsManagement.AlertStatuses', shows: [], rights });
export const ruleStatuses = operation({ name: 'AlertsManagement.ConfigurationStatuses', shows: [], rights });
export const operators = operation({ name: 'AlertsManagement.Operators', shows: [], rights });
/**
 * Needs the kind of search besides the text: a QUERY alone doesn't say among whom to look.
 */
export const subscriberSearch = operation({
  name: 'AlertsManagement.SubscriberSearch',
  shows: [],
  required: ['QUERY', 'SEARCH_TYPE'],
  rights,
});
export const subscriberGroups = operation({ name: 'AlertsManagement.SubscriberGroups', shows: [], rights });
export const partnerSearch = operation({ name: 'AlertsManagement.PartnerFastFind', shows: [], rights });
/** What a criterion can name, by its SOURCE_NAME. */
export const criterionSearch = operation({
  name: 'AlertsManagement.FastFind',
  shows: [],
  required: ['SOURCE_NAME'],
  rights,
});

/**
 * Spread into the two operations below, so that categories and types are asked for with the same
 * parameter and can't drift apart. The spread stands last in both, so params or rights written
 * before it would be overridden.
 */
const offered = { params: { USER_CREATABLE: true }, rights } as const;
export const alertCategories = operation({
  name: 'AlertsManagement.ConfigurationCategories',
  shows: [],
  count: 'total_count',
  ...offered,
});
export const alertTypes = operation({ name: 'AlertsManagement.BaseConfigurations', shows: [], ...offered });

/**
 * Shows only 'alert rules'. Marking alerts as read changes 'alerts' and so doesn't concern this
 * list, unlike alertList, which names both.
 */
export const ruleList = operation({
  name: 'AlertsManagement.UserConfigurations',
  shows: ['alert rules'],
  count: 'total_count',
  rights,
});
/**
 * Each key is called as a method with the fields of its request, as in alertService.deleteRules({
 * IDS: [7] }). Mind the form of IDS: updateStatus and deleteRules are given an array, updateMedia
 * a JSON text such as '[7]'. The empty objects under reply are there for their type, which the
 * callers of rule and type get for the answer; they hold no data. A new operation that alters
 * rules needs 'alert rules' in its changes, as the others here have it.
 */
export const alertService = service({
  summary: operation({
    name: 'AlertsManagement.AlertSummary',
    shows: ['alerts'],
    required: ['TQ_LOC'],
    rights,
    options: { failureMessage: 'There was a problem updating the alert summary data.' },
  }),
  supplierProfile: operation({
    name: 'AlertsManagement.SupplierProfile',
    shows: [],
    required: ['TQ_LOC', 'SUP_LOC_NO'],
    rights,
    options: { failureMessage: 'There was a problem loading the partner information.' },
  }),
  rule: operation({
    name: 'AlertsManagement.UserConfiguration',
    shows: ['alert rules'],
    required: ['ID'],
    answers: 'ID',
    rights,
    options: { failureMessage: 'There was a problem loading the alert configuration.' },
    reply: {} as RuleReply,
  }),
  type: operation({
    name: 'AlertsManagement.BaseConfiguration',
    shows: [],
    required: ['ID'],
    answers: 'FIELDS',
    rights,
    options: { failureMessage: 'There was a problem loading the base configuration data.' },
    reply: {} as RuleType,
  }),
  updateStatus: operation({
    name: 'AlertsManagement.UpdateAlertStatus',
    changes: ['alerts'],
    required: ['IDS', 'NEW_STATUS'],
    rights,
    options: { failureMessage: 'There was a problem updating the status of the alerts.' },
  }),
  createRule: operation({
    name: 'AlertsManagement.CreateUserConfiguration',
    changes: ['alert rules'],
    adds: true,
    required: ['CONFIGURATION'],
    rights,
    options: { failureMessage: 'There was a problem creating the alert configuration.' },
  }),
  updateRule: operation({
    name: 'AlertsManagement.UpdateUserConfiguration',
    changes: ['alert rules'],
    required: ['ID', 'CONFIGURATION'],
    rights,
    options: { failureMessage: 'There was a problem updating the alert configuration.' },
  }),
  deleteRules: operation({
    name: 'AlertsManagement.DeleteUserConfiguration',
    changes: ['alert rules'],
    required: ['IDS'],
    rights,
    options: { failureMessage: 'There was a problem deleting the alert configuration(s).' },
  }),
  shareRule: operation({
    name: 'AlertsManagement.ShareUserConfiguration',
    changes: ['alert rules'],
    adds: true,
    required: ['ID', 'SHARE_WITH'],
    rights,
    options: { failureMessage: 'There was a problem sharing the alert.' },
  }),
  /** IDS are those of rules, as JSON. */
  updateMedia: operation({
    name: 'AlertsManagement.UpdateUserConfigurationMedia',
    changes: ['alert rules'],
    required: ['IDS', 'MEDIA'],
    rights,
    options: { failureMessage: 'There was a problem updating the alert media options.' },
  }),
});
