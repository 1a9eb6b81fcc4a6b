/*
 * Picks the component for a field of a scanner form from the field's type, together with the
 * settings to create it with. Plain types are looked up in a table; a type that names a code list
 * becomes a select fed from the shared code store.
 */
import {
  Checkbox,
  Email,
  type Input,
  NumberField,
  Phone,
  Select,
  Text,
  TextArea,
} from '../../components/fields';
import { BaseValidCode } from '../../data/code-lists/code-records';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { meetingCodes } from '../operations';
import type { ScannerOptionField } from '../records/meeting';

/** The codes of one type, which a field names. */
const MeetingValidCodes = store({ model: BaseValidCode, source: serverSource(meetingCodes), autoLoad: true });

const kinds: Readonly<Record<string, new () => Input>> = {
  CHECK: Checkbox,
  TEXTAREA: TextArea,
  TEXT: Text,
  NUMBER: NumberField,
  EMAIL: Email,
  PHONE: Phone,
};

/** The component for a field of an organiser's form, and its settings. */
export function inputFor({ name, type }: ScannerOptionField): readonly [new () => Input, object] {
  // VALID_CODE(X) yields the code type X. Without a match exec returns null, and the empty array
  // leaves codeType undefined.
  const [, codeType] = /^VALID_CODE\(([^)]*)\)/.exec(type) ?? [];
  const named = { label: name, errorName: name };
  // Compared with undefined because empty brackets give an empty text, which still means a select.
  // Types without an entry in the table become Text.
  if (codeType === undefined) return [kinds[type] ?? Text, named];
  const codes = {
    store: MeetingValidCodes,
    params: { codeType },
    displayField: 'DESCRIPTION',
    valueField: 'CODE',
    placeholder: `Select ${name}`,
    clearable: true,
  };
  return [Select, { ...named, ...codes }];
}
