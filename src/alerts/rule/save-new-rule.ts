/*
 * Turns an edited rule into one configuration text and hands sendNew two functions: one creates
 * the rule from that text, the other looks for a rule that was already made from it. The search
 * lists rows between two dates, reads a rule by its ID and compares contents.
 */
import { findCreated } from '../../components/find-created';
import { sendNew } from '../../components/send-new';
import { request, type RequestOptions } from '../../data/request/request';
import type { NewOptions } from '../../data/request/service';
import { allPages } from '../../data/store/paged';
import { alertService, ruleList } from '../operations';
import { readNumbers } from '../records/numbers';
import type { RuleRow } from '../records/rules';
import type { EditedRule } from './edited-rule';
import { configurationOf, readRule, type RuleReply } from './rule';

/** The server may write numbers as text. */
const essence = (configuration: string) => configuration.replace(/"([\d.]+)"/g, '$1');

/** Without an answer, the person's own rules say whether it has arrived. */
export function saveNewRule(rule: EditedRule) {
  const { NAME: name } = rule;
  const sentAt = new Date();
  // Made once, so that the text sent and the text compared later stay the same even if the rule
  // changes meanwhile.
  const CONFIGURATION = configurationOf(rule);
  const isIt = (reply: RuleReply) => {
    // The ID is cleared so that the number given by the server doesn't by itself make the texts
    // differ.
    const made = configurationOf({ ...readRule(readNumbers(reply)), ID: null });
    // Both sides lose the quotes around numbers: "12.5" and 12.5 compare as equal.
    return essence(made) === essence(CONFIGURATION);
  };
  const find = (given: RequestOptions) =>
    findCreated(given, {
      sentAt,
      list: (START_DATE, END_DATE, options) =>
        request(ruleList, { ...allPages, START_DATE, END_DATE }, options),
      name,
      nameOf: (row: RuleRow) => row.NAME,
      numberOf: (row) => row.ID,
      read: ({ ID }, options) => alertService.rule({ ID }, options),
      isIt,
    });
  const send = (options: NewOptions) => alertService.createRule({ CONFIGURATION }, options);
  return sendNew<object>('alert configuration', rule, send, find);
}
