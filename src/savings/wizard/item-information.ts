import type { Attachment } from '../../data/common/attachment';
import { any, type DataRecord, record, text } from '../../data/record';
import type { AnyReply } from '../../data/request/operation';
import type { RequestOptions } from '../../data/request/request';
import { serverSource } from '../../data/request/server-source';
import { holdMask } from '../../data/request/view-mask';
import { store } from '../../data/store';
import { checkValidation } from '../../components/validation';
import { AttachmentManager } from '../../components/attachments/attachment-manager';
import { DatePicker } from '../../components/dates';
import { today } from '../../components/dates/today';
import { DescribedFields, Email, inputsOf, Text, TextArea, YesNoToggle } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { sendNew } from '../../components/send-new';
import { bindings, define, Display, element, html, nothing } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { anyValue, costSavings } from '../operations';
import { Item } from '../records/item';
import { isUnsettled } from '../save';
import { dashed } from '../../foundation/text';
import { pruneEmpty } from '../../foundation/values';

class Header extends define(Display, {
  type: 'cost_savings_header',
  settings: { item: null as Item | null },
}) {
  override template() {
    const { CUSTOMER_NAME, TQ_LOC, CUSTOMER_NO, CURR_NATL_ACCT_NO, VAS_CODE, DESCRIPTION } = this.getItem()!;
    return html`<p class="soft small">Customer Information</p>
      <p class="name">${CUSTOMER_NAME}</p>
      ${CUSTOMER_NO ? html`<p class="small">Cust. Acct: ${TQ_LOC}${CUSTOMER_NO}</p>` : nothing}
      ${CURR_NATL_ACCT_NO ? html`<p class="small">Corp. Acct: ${CURR_NATL_ACCT_NO}</p>` : nothing}
      <p class="soft small">Cost Savings Code</p>
      <p class="name">${dashed(VAS_CODE, DESCRIPTION)}</p>`;
  }
}

/** A value that the server knows under the name of a template's field. */
class AnyValue extends record('generic value', {
  value: any(),
  display0: text(),
  display1: text(),
  display2: text(),
}) {
  static override readonly keyNames = ['value', 'display0'];
}
const AnyValues = store({ model: AnyValue, source: serverSource(anyValue), paging: true });

class DynamicFastFind extends define(fastFind.FastFind, {
  type: 'cost_savings_field_dynamic_fast_find',
  settings: {
    displayField: 'display0',
    pickerTpl: ({ display0, display1, display2 }: AnyValue) =>
      html`<span class="main"
        >${[display0, display1, display2].filter(Boolean).map((line) => html`<span>${line}</span>`)}</span
      >`,
  },
}) {
  static source = AnyValues;
  static params = { name: 'fieldName' };
}

const item = inputsOf(Item);

/** What a saving consists of: shared questions, then those of its code. */
export class ItemInformation extends define(item.Form, {
  type: 'cost_savings_panel_item_information',
  settings: { title: 'Create Cost Savings', scrollable: true },
  eConfig: {
    headerDisplay: element(Header),
    dtService: item(DatePicker, 'DATE_OF_SERVICE', { placeholder: 'Date of Service', required: true }),
    ffEmployee: item(fastFind.Employee, 'TORVEK_CONTACT', {
      placeholder: 'Torvek Contact',
      valueField: 'EMP_DISPLAY_NAME',
      autoLoad: true,
      required: true,
    }),
    ffContact: item(fastFind.CustomerContact, 'CUST_NAME', {
      placeholder: 'Customer Contact',
      valueField: 'CONTACT_NAME',
      allowCustomValue: true,
      required: true,
    }),
    txtContact: item(Text, 'CUST_NAME', { placeholder: 'Customer Contact' }),
    txtEmail: item(Email, 'CUST_EMAIL_ADDRESS', { placeholder: 'Customer Email', required: true }),
    txtTitle: item(Text, 'CUST_TITLE', { placeholder: 'Customer Title (Opt)', errorName: 'Customer Title' }),
    tglBlitz: item(YesNoToggle, 'COST_SAVINGS_BLITZ', { title: 'Cost Savings Blitz' }),
    tglAssistance: item(YesNoToggle, 'SUPPLIER_ASSISTANCE', { title: 'Supplier Assistance' }),
    ffManufacturer: item(fastFind.ManufacturerSearch, 'SUPPLIER_ASST_MFR_CTL_NO', {
      placeholder: 'Supplier Manufacturer (Opt)',
      errorName: 'Manufacturer Ctl No',
      autoLoad: true,
    }),
    dynamicFields: element(DescribedFields),
    txtaSolution: item(TextArea, 'PROBLEM_SOLUTION', { placeholder: 'Problem Solution', required: true }),
    dtReminder: item(DatePicker, 'REMINDER_DATE', {
      placeholder: 'Reminder Date (Opt)',
      errorName: 'Reminder Date',
    }),
    attachmentManager: element(AttachmentManager, { name: 'ATTACHMENTS' }),
    btnContinue: element(Button, { text: 'Continue', kind: 'go' }),
  },
}) {
  static bindings = bindings<ItemInformation>({
    headerDisplay: { item: (me) => me.getValue() },
    dtService: {
      minDate: (me) => me.getValue().COMMIT_START_DATE,
      maxDate: (me) => me.getValue().COMMIT_END_DATE,
    },
    ffContact: {
      when: (me) => !!me.getValue().CUSTOMER_NO,
      tqLoc: (me) => me.getValue().TQ_LOC,
      customerNo: (me) => me.getValue().CUSTOMER_NO,
    },
    txtContact: { when: (me) => !me.getValue().CUSTOMER_NO },
    dynamicFields: {
      // What somebody has emptied and saved stays empty.
      fields: (me) => {
        const { TEMPLATE, isSaved } = me.getValue();
        return TEMPLATE.map(({ input }) => (isSaved ? { ...input, initial: '' } : input));
      },
      record: (me) => me.getValue(),
      lookup: () => () => element(DynamicFastFind),
    },
    dtReminder: { minDate: today },
    attachmentManager: { value: (me) => me.getValue().ATTACHMENTS },
    btnContinue: { handler: (me) => () => me.#continue() },
  });

  protected override ready() {
    super.ready();
    const edited = this.getValue();
    const { EMPLOYEE_ID, TORVEK_CONTACT } = edited;
    this.#bring(this.getFfEmployee()!, EMPLOYEE_ID && TORVEK_CONTACT, (employee, isPicked) => ({
      EMPLOYEE_ID: (isPicked ? employee : this.#atBranch(employee))?.get('EMPLOYEE_ID') ?? '',
    }));
    this.getFfManufacturer()!.on('select', (field, [manufacturer]) => {
      // One whom a colleague has chosen meanwhile comes with the name, before the list knows them.
      if (!manufacturer && field.getValue()) return;
      const SUPPLIER_ASST_MFR_NAME = manufacturer?.get('MFR_DISPLAY_LIST') ?? '';
      // What the list calls the saved one is no change.
      edited.set({ SUPPLIER_ASST_MFR_NAME }, { dirty: edited.isModified('SUPPLIER_ASST_MFR_CTL_NO') });
    });
    const files = this.getAttachmentManager()!;
    files.on('attachment_added', (_files, added) => void this.#changeFiles('addAttachments', added));
    files.on('attachment_removed', (_files, removed) => void this.#changeFiles('removeAttachments', removed));
  }

  /** The code tells only a name: of several with that one it means whoever works at the customer's branch. */
  #atBranch(employee: DataRecord | undefined) {
    const { TQ_LOC } = this.getValue();
    const isMeant = (each: DataRecord) =>
      each.get('EMP_DISPLAY_NAME') === employee?.get('EMP_DISPLAY_NAME') && each.get('EMP_TQ_LOC') === TQ_LOC;
    return this.getFfEmployee()!.getStore()!.rows.find(isMeant) ?? employee;
  }

  updateFfContact(field: InstanceType<typeof fastFind.CustomerContact> | null) {
    if (!field) return;
    const written = () => {
      const { CUST_EMAIL_ADDRESS, CUST_TITLE } = this.getValue();
      return { CUST_EMAIL_ADDRESS, CUST_TITLE };
    };
    let before = written();
    this.#bring(field, this.getValue().CUST_NAME, (contact, isPicked) => {
      const now = written();
      const typed = Object.entries(now).filter(([name, text]) => text !== before[name as keyof typeof now]);
      before = {
        CUST_EMAIL_ADDRESS: contact?.get('CONTACT_INTNET_ID') ?? '',
        CUST_TITLE: contact?.get('DESCRIPTION') ?? '',
      };
      const isSame = isPicked && !!field.getSelection()?.isSameAs(contact);
      return {
        ...before,
        // Typed while the list was still on its way.
        ...(contact && !isPicked && pruneEmpty(now)),
        // What was typed for the chosen one stays when they are tapped again.
        ...(isSame && Object.fromEntries(typed)),
      };
    });
  }

  /**
   * What comes with another person. The record has only their name: whom a list finds by that may be a namesake, and
   * changes nothing; whom somebody picks does. Whom a colleague has chosen meanwhile comes with all that.
   */
  #bring(
    field: InstanceType<typeof fastFind.FastFind>,
    name: string,
    brought: (person: DataRecord | undefined, isPicked: boolean) => object,
  ) {
    let known = name;
    const nameOf = (person?: DataRecord) => String(person?.get(field.getDisplayField()) ?? '');
    const take = (person?: DataRecord, isPicked = false) => {
      known = nameOf(person);
      this.getValue().set(brought(person, isPicked));
    };
    field.on('before_select', (_field, person) => take(person, true));
    field.on('select', (_field, [person]) => {
      const edited = this.getValue();
      const isTheirs = edited.isSaved && !edited.isModified(field.getName()!);
      if (!isTheirs && nameOf(person) !== known) take(person);
    });
  }

  protected override get isStored() {
    return this.getValue().isSaved;
  }

  /** Its title stands above the wizard. */
  protected override showLabel() {}

  /** Files of a saved record travel at once; when the server refuses, all is as it was. */
  async #changeFiles(change: 'addAttachments' | 'removeAttachments', changed: readonly Attachment[]) {
    const edited = this.getValue();
    const before = edited.ATTACHMENTS;
    edited.set({ ATTACHMENTS: this.getAttachmentManager()!.getValue() });
    if (!edited.isSaved) return;
    // What its customer has decided on stands in its files.
    if (change === 'removeAttachments' && !(await isUnsettled(edited))) return this.#showFiles(before);
    const { TQ_LOC, VAS_CTL_NO } = edited;
    const ATTACHMENTS = JSON.stringify(changed.map((file) => file.getFormatted()));
    const { success, data } = await sendNew<AnyReply>(
      'change',
      changed,
      (options) => costSavings[change]({ ATTACHMENTS, VAS_CTL_NO, TQ_LOC }, options),
      (options) => this.#findFiles(change, changed, before, options),
    );
    this.#showFiles(success ? (data?.ATTACHMENTS ?? edited.ATTACHMENTS) : before);
    // The whole record may come back: what was typed stays.
    if (success) edited.mergeRow(data ?? {});
  }

  #showFiles(ATTACHMENTS: readonly Attachment[]) {
    // As the server has them: whoever leaves without saving loses none.
    this.getValue().set({ ATTACHMENTS }, { dirty: false });
    this.getAttachmentManager()?.setValue(this.getValue().ATTACHMENTS);
  }

  /** Those that the server has, once these are among them, or gone; colleagues change them, too. */
  async #findFiles(
    change: 'addAttachments' | 'removeAttachments',
    changed: readonly Attachment[],
    before: readonly Attachment[],
    options: RequestOptions,
  ) {
    const { TQ_LOC, VAS_CTL_NO } = this.getValue();
    const { success, data } = await costSavings.viewCostSavingsDetail({ TQ_LOC, VAS_CTL_NO }, options);
    if (!success) return null;
    const ATTACHMENTS = (data.ATTACHMENTS ?? []) as readonly Attachment[];
    const hasAnother = ({ USER_FILE }: Attachment) => {
      const countIn = (files: readonly Attachment[]) =>
        files.filter((each) => each.USER_FILE === USER_FILE).length;
      return countIn(ATTACHMENTS) > countIn(before);
    };
    const isGone = ({ FILE_PREFIX }: Attachment) =>
      !ATTACHMENTS.some((each) => each.FILE_PREFIX === FILE_PREFIX);
    return changed.every(change === 'addAttachments' ? hasAnother : isGone) ? { ATTACHMENTS } : undefined;
  }

  /**
   * The saving is also kept by its employee's number, which comes from the list. False, after a word about it, where
   * that doesn't come this time either.
   */
  async fetchEmployee(): Promise<boolean> {
    const { EMPLOYEE_ID, TORVEK_CONTACT } = this.getValue();
    const employees = this.getFfEmployee()!.getStore()!;
    if (EMPLOYEE_ID || !TORVEK_CONTACT || !(employees.isAwaited || employees.hasFailed)) return true;
    const { success } = await employees.reload().finally(holdMask());
    return success;
  }

  #continue() {
    if (checkValidation(this.validate())) this.fire('wizard_step_complete');
  }
}
