import { operation } from '../data/request/operation';
import { reading, service } from '../data/request/service';
import type { RuleReply, RuleType } from './rule/rule';

/** Who hears of what matters to them. */
export const rights = ['AM_ALERTS_UPD'];

export const alertList = operation({ name: 'AlertsManagement.Alerts', count: 'total_count', rights });
export const alertDetail = operation({
  name: 'AlertsManagement.Alert',
  required: ['ID'],
  rights,
  options: { failureMessage: 'There was a problem loading the alert.' },
});
export const alertStatuses = operation({ name: 'AlertsManagement.AlertStatuses', rights });
export const ruleStatuses = operation({ name: 'AlertsManagement.ConfigurationStatuses', rights });
export const operators = operation({ name: 'AlertsManagement.Operators', rights });
export const subscriberSearch = operation({
  name: 'AlertsManagement.SubscriberSearch',
  required: ['QUERY', 'SEARCH_TYPE'],
  rights,
});
export const subscriberGroups = operation({ name: 'AlertsManagement.SubscriberGroups', rights });
export const partnerSearch = operation({ name: 'AlertsManagement.PartnerFastFind', rights });
/** What a criterion can name, by its SOURCE_NAME. */
export const criterionSearch = operation({
  name: 'AlertsManagement.FastFind',
  required: ['SOURCE_NAME'],
  rights,
});

const offered = { params: { USER_CREATABLE: true }, rights } as const;
export const alertCategories = operation({
  name: 'AlertsManagement.ConfigurationCategories',
  count: 'total_count',
  ...offered,
});
export const alertTypes = operation({ name: 'AlertsManagement.BaseConfigurations', ...offered });

export const ruleList = operation({
  name: 'AlertsManagement.UserConfigurations',
  count: 'total_count',
  rights,
});
export const alertService = service({
  ...reading({
    summary: operation({
      name: 'AlertsManagement.AlertSummary',
      required: ['TQ_LOC'],
      rights,
      options: { failureMessage: 'There was a problem updating the alert summary data.' },
    }),
    supplierProfile: operation({
      name: 'AlertsManagement.SupplierProfile',
      required: ['TQ_LOC', 'SUP_LOC_NO'],
      rights,
      options: { failureMessage: 'There was a problem loading the partner information.' },
    }),
    rule: operation({
      name: 'AlertsManagement.UserConfiguration',
      required: ['ID'],
      rights,
      options: { failureMessage: 'There was a problem loading the alert configuration.' },
      reply: {} as RuleReply,
    }),
    type: operation({
      name: 'AlertsManagement.BaseConfiguration',
      required: ['ID'],
      rights,
      options: { failureMessage: 'There was a problem loading the base configuration data.' },
      reply: {} as RuleType,
    }),
  }),
  updateStatus: operation({
    name: 'AlertsManagement.UpdateAlertStatus',
    required: ['IDS', 'NEW_STATUS'],
    rights,
    options: { failureMessage: 'There was a problem updating the status of the alerts.' },
  }),
  createRule: operation({
    name: 'AlertsManagement.CreateUserConfiguration',
    required: ['CONFIGURATION'],
    rights,
    options: { failureMessage: 'There was a problem creating the alert configuration.' },
  }),
  updateRule: operation({
    name: 'AlertsManagement.UpdateUserConfiguration',
    required: ['ID', 'CONFIGURATION'],
    rights,
    options: { failureMessage: 'There was a problem updating the alert configuration.' },
  }),
  deleteRules: operation({
    name: 'AlertsManagement.DeleteUserConfiguration',
    required: ['IDS'],
    rights,
    options: { failureMessage: 'There was a problem deleting the alert configuration(s).' },
  }),
  shareRule: operation({
    name: 'AlertsManagement.ShareUserConfiguration',
    required: ['ID', 'SHARE_WITH'],
    rights,
    options: { failureMessage: 'There was a problem sharing the alert.' },
  }),
  /** IDS are those of rules, as JSON. */
  updateMedia: operation({
    name: 'AlertsManagement.UpdateUserConfigurationMedia',
    required: ['IDS', 'MEDIA'],
    rights,
    options: { failureMessage: 'There was a problem updating the alert media options.' },
  }),
});
