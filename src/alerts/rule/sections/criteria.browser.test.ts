/*
 * Mounts the criteria and information sections in a browser and checks that they show the values a
 * rule already holds. One test uses a location outside the person's own tree, the other a
 * condition that compares with two dates. A session with one location is set before each test and
 * cleared after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Form } from '../../../components/fields';
import { session } from '../../../data/session/current';
import { Display, html, type Kind } from '../../../foundation/component';
import { settle } from '../../../foundation/reactive';
import { mount } from '../../../foundation/testing/mount';
import { ONE_OF } from '../criterion';
import { EditedRule } from '../edited-rule';
import type { Criterion, RuleType } from '../rule';
import { criteriaSection } from './criteria';
import { informationSection } from './information';

/**
 * The only location in the person's tree, which makes NY01 one that they can't choose themselves.
 */
const here = { id: 'TX1', tq_loc: 'TX1', SHORT_NAME: 'DALLAS', PERCEIVED_USER_ROLE: 'BRCH', items: [] };

beforeEach(() =>
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX1' } },
      rolluptree: [here],
    },
  }),
);
afterEach(() => session.setUserFacade(null));

function ruleWith(...CONDITIONS: readonly Criterion[]) {
  const BASE = { ID: 2, CATEGORY_CD: 1, FIELDS: [] } as RuleType;
  // The conditions given all land in a single group.
  return new EditedRule({ IS_EDITABLE: true, BASE, CONDITIONS: [{ COMBINATOR: 'AND', CONDITIONS }] });
}

test('locations that somebody else can choose stay in a rule', () => {
  const branch = { ID: 5, NAME: 'Branch', TYPE: 'TQ_LOC' };
  const value = ruleWith(
    { ...branch, OPERATOR: 1, VALUE: 'NY01' },
    { ...branch, OPERATOR: ONE_OF, VALUE: 'NY01,TX1' },
  );
  const form = mount(criteriaSection.form.kind as Kind<Form<EditedRule>>, { value });
  settle();
  const shown = [...form.el.querySelectorAll<HTMLInputElement>('input[placeholder=Branch]')];
  // The first condition gives one input and the ONE_OF condition one for each code. NY01 appears
  // as a bare code, while TX1, found in the tree, gets its name.
  expect(shown.map((each) => each.value)).toEqual(['NY01', 'NY01', 'TX1 - Dallas']);
  expect(form.validate().required).not.toContain('Branch');
});

test('a rule names each of the days that it compares with', () => {
  // In 2026 daylight saving time begins and ends on these days in most of the United States, where
  // a shift of an hour could turn midnight into another day.
  const VALUE = '2026-03-08T00:00:00,2026-11-01T00:00:00';
  const created = { ID: 4, NAME: 'Created', TYPE: 'DATE', OPERATOR: ONE_OF, VALUE };
  const rule = ruleWith(created);
  // The rows of the criteria section read only CONDITIONS; the information section is given a rule
  // that has the condition in both lists.
  rule.REQUIRED_CONDITIONS = [created];
  // The rows hold templates rather than text, so something has to draw them before their text can
  // be read.
  class Criteria extends Display {
    override template() {
      return html`${criteriaSection.rows!(rule).map(([, text]) => text)}`;
    }
  }
  const information = informationSection.display!.kind as Kind<Display>;
  for (const { el } of [mount(Criteria), mount(information, { data: rule })])
    expect(el.textContent).toContain('03/08/2026,11/01/2026');
});
