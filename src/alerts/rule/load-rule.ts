import { catchUp } from '../../components/catch-up';
import { notice } from '../../data/request/notice';
import { user } from '../../data/session/current';
import { toProperCase } from '../../foundation/text';
import { alertService } from '../operations';
import { readNumbers } from '../records/numbers';
import { EditedRule } from './edited-rule';
import {
  copyOf,
  describe,
  isOfType,
  newRule,
  readRule,
  type Rule,
  type RuleType,
  type Subscriber,
} from './rule';

/** Undefined, after a word about it, where it doesn't come. */
export async function loadType(ID: number): Promise<RuleType | undefined> {
  const { success, data } = await alertService.type({ ID });
  return success ? readNumbers(data) : undefined;
}

/** A saved rule, with the description of its type; undefined where either doesn't come. */
async function load(ID: string): Promise<Rule | undefined> {
  const { success, data } = await alertService.rule({ ID });
  if (!success) return undefined;
  const rule = readRule(readNumbers(data));
  if (typeof rule.BASE === 'object') return rule;
  const type = await loadType(rule.BASE);
  return type && describe(rule, type);
}

export async function loadRule(id: string): Promise<EditedRule | undefined> {
  const rule = await load(id);
  return rule && EditedRule.read(rule);
}

/** Takes what others have saved of it since, unless it is of another type by now. */
export const catchUpRule = (edited: EditedRule) =>
  catchUp(edited, {
    operation: alertService.rule.operation,
    params: { ID: edited.ID },
    rowOf: (reply) => {
      const [latest, { type }] = [readRule(readNumbers(reply)), edited];
      return type && isOfType(latest, type) ? describe(latest, type) : undefined;
    },
  });

/** Of a type that has another version by now. */
export const isOutdated = ({ BASE }: Pick<Rule, 'BASE'>) =>
  typeof BASE === 'object' && BASE?.IS_COPYABLE === false;

export const refuseOutdated = (what: 'copied' | 'shared') =>
  notice.alert({
    title: 'Out of Date',
    message: `This alert is based on a previous version of the alert type and cannot be ${what} at this time.`,
  });

/** The person hears of what they want to know. */
function maker(): Subscriber | null {
  const { contactInfo, userId: ID, isUldaUser } = user;
  if (!contactInfo || !ID) return null;
  return {
    ID,
    TYPE: isUldaUser ? 'E' : 'C',
    DISPLAY_NAME: toProperCase(contactInfo.displayname ?? ''),
    EMAIL: contactInfo.email,
  };
}

/** A rule that nobody has saved yet, empty or like another one; null where that can't be copied. */
export async function beginRule(likeId?: string): Promise<EditedRule | null | undefined> {
  if (!likeId) return new EditedRule(newRule(maker()));
  const like = await load(likeId);
  if (!like) return undefined;
  if (!isOutdated(like)) return new EditedRule(copyOf(like, maker()));
  void refuseOutdated('copied');
  return null;
}
