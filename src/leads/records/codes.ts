import { fastFind } from '../../components/lookups';
import type { CodeListChoice } from '../../components/lookups/lookup-field';
import { validCodes } from '../../data/code-lists/valid-codes';
import { ChainedStore } from '../../data/store';
import { define } from '../../foundation/component';
import { hasApprInq } from '../access';

/** All but the closed ones, as the server takes them in one text. */
export const everyOpenStatus = JSON.stringify(['OP', 'OU', 'OR', 'PR']);

/** Leaves out what only those see who approve leads. */
const seen = (code: string) =>
  hasApprInq() ? [] : [{ id: 'approval', property: 'CODE', operator: '!=', value: code }];

export class CloseReason extends define(fastFind.ValidCodes, {
  type: 'leads_field_close_reason',
  settings: { store: 'valid_codes_lead_reason_codes' },
}) {
  protected override makeStore(given: CodeListChoice) {
    return super.makeStore({ ...given, filters: seen('DN') });
  }
}

/** The statuses, below one that stands for all that aren't closed. */
class Statuses extends ChainedStore<any> {
  protected override setAll(records: readonly any[]) {
    const Code = this.of!.model;
    const all = { CODE_VALUE: everyOpenStatus, DESCRIPTION: 'All', DISPLAY_CODE: false };
    super.setAll([new Code(all), ...records.filter(({ CODE }) => CODE !== everyOpenStatus)]);
  }
}

export class LeadStatus extends define(fastFind.ValidCodes, {
  type: 'leads_field_status',
  settings: { store: 'valid_codes_lead_status_codes' },
}) {
  protected override makeStore({ codeType, ...given }: CodeListChoice) {
    return new Statuses({ of: validCodes.getCodes(codeType!), ...given, filters: seen('PR') });
  }
}
