/*
 * Builds the form in which a new user registers, out of smaller forms whose inputs are all tied to
 * fields of one Registration record. Every part is declared once, and the layout bindings place
 * the parts in columns on a wide screen or in one column on a narrow one. What is entered goes
 * into the record, from which the status display works out the parts that are complete. Apart from
 * that, the form judges the password when its field loses focus, and warns without holding anybody
 * back.
 */
import { bindings, Container, define, Display, element, html } from '../../../foundation/component';
import { alert, endOfTap, icon } from '../../../foundation/controls';
import { screen } from '../../../foundation/screen';
import { customerServicePhone } from '../../../foundation/settings';
import {
  Checkbox,
  Email,
  FieldRow,
  inputsOf,
  Password,
  PlainText,
  Select,
  Text,
} from '../../../components/fields';
import { replaceWhenTapped } from '../../../components/fields/replace-when-tapped';
import { PasswordInstructions, showPasswordInstructions } from '../../../components/help';
import { referenceData } from '../../../data/reference-data';
import { phoneLink } from '../../../components/displays/contact';
import { isPassword } from '../password-rules';
import { help } from './help';
import { getValidationStatus, Registration } from './registration';

const input = inputsOf(Registration);

class AccountInfo extends define(input.Form, {
  type: 'registration_account',
  settings: { title: 'Account Info (optional)' },
  eConfig: {
    chkLink: input(Checkbox, 'hasTorvekAccount', { label: 'Link to an Existing Account' }),
    txtBranch: input(PlainText, 'tqLoc', { placeholder: 'Branch', help: help.branch }),
    txtAccount: input(PlainText, 'customerNo', { placeholder: 'Account Number', help: help.accountNumber }),
  },
}) {
  /**
   * Both fields follow the checkbox. They are hidden and not emptied here, so a number that was
   * entered is still in the record after the box is cleared.
   */
  static bindings = bindings<AccountInfo>({
    txtBranch: { hidden: (me) => !me.getChkLink()!.getValue() },
    txtAccount: { hidden: (me) => !me.getChkLink()!.getValue() },
  });
}

class Assistance extends define(Display, { type: 'registration_assistance' }) {
  override template() {
    return html`If you need assistance with your Torvek<br />account Number, please call:<br />${phoneLink(
        customerServicePhone,
      )}`;
  }
}

class Name extends define(Text, { type: 'registration_name' }) {
  static capitals = 'words';
}

/** Takes a number as it is typed, with its hyphens. */
class PhoneNumber extends define(PlainText, { type: 'registration_phone' }) {
  /**
   * This type brings up the telephone keys but accepts any text, so hyphens and leading zeros
   * survive, which a number field wouldn't allow.
   */
  static inputType = 'tel';
  static inputMode = 'tel';
}

class PersonalInformation extends define(input.Form, {
  type: 'registration_personal',
  settings: { title: 'Personal Information' },
  eConfig: {
    columns: element(FieldRow),
    left: element(Container, { cls: 'form' }),
    right: element(Container, { cls: 'form' }),
    selCountry: input(Select, 'country', {
      placeholder: 'Select Country',
      displayField: 'name',
      valueField: 'code',
    }),
    txtContactName: input(Name, 'contactName', { placeholder: 'Contact Name', autocomplete: 'name' }),
    phoneRow: element(FieldRow),
    txtPhone: input(PhoneNumber, 'phone', { placeholder: 'Phone', autocomplete: 'tel-national', flex: 2 }),
    txtPhoneExt: input(PhoneNumber, 'phoneExt', { placeholder: 'Ext', flex: 1 }),
    txtCompany: input(Name, 'companyName', { placeholder: 'Company', autocomplete: 'organization' }),
    txtEmail: input(Email, 'USERNAME', { placeholder: 'Email', autocomplete: 'email' }),
    txtConfirmEmail: input(Email, 'confirmEmail', { placeholder: 'Verify Email' }),
  },
}) {
  static bindings = bindings<PersonalInformation>({
    selCountry: { store: () => referenceData.getCountries() },
    // The containers "columns", "left" and "right" are used on a wide screen alone; a narrow one
    // names the fields directly. The telephone number and its extension share a row in both, so
    // that pair is written once. Fields added to the form need a place in both lists.
    eLayout() {
      const phone = { name: 'phoneRow' as const, children: ['txtPhone', 'txtPhoneExt'] as const };
      if (!screen.isWide)
        return ['selCountry', 'txtContactName', phone, 'txtCompany', 'txtEmail', 'txtConfirmEmail'];
      return [
        {
          name: 'columns',
          children: [
            { name: 'left', children: ['selCountry', 'txtContactName', 'txtCompany'] },
            { name: 'right', children: [phone, 'txtEmail', 'txtConfirmEmail'] },
          ],
        },
      ];
    },
  });

  protected override ready() {
    super.ready();
    // A tap on the extension and new digits replace the old ones: '12' becomes '4521', not a text
    // with both in it.
    replaceWhenTapped(this.getTxtPhoneExt()!);
  }
}

const passwordWarning =
  'Password must be exactly 8 characters and contain at least 1 uppercase letter, ' +
  'at least 1 lowercase letter, and at least one number.';

/** Nothing is cut off what is typed: nobody could sign in with the rest of it. */
class SecurityDetails extends define(input.Form, {
  type: 'registration_security',
  settings: { title: 'Security Details' },
  eConfig: {
    txtPassword: input(Password, 'PASSWORD', {
      placeholder: 'Password',
      autocomplete: 'new-password',
      help: showPasswordInstructions,
    }),
    txtConfirmPassword: input(Password, 'confirmPassword', {
      placeholder: 'Verify Password',
      autocomplete: 'new-password',
    }),
  },
}) {}

class LegalNotices extends define(Display, { type: 'registration_legal' }) {
  override template() {
    // A button without a type submits the form around it, so this one has to say that it is a
    // plain button.
    return html`<button type="button" class="link" @click=${help.legalNotice}>Legal Notices</button>`;
  }
}

/**
 * The label breaks off after "agree to the" and the row puts the link right behind it, so the two
 * read as one sentence. They remain separate controls: opening the notices is not the same as
 * agreeing to them.
 */
class Terms extends define(input.Form, {
  type: 'registration_terms',
  eConfig: {
    row: element(Container, { cls: 'terms-row' }),
    chkAgree: input(Checkbox, 'agreeToTermsAndConditions', { label: 'I have read and agree to the' }),
    legal: element(LegalNotices),
  },
  eLayout: [{ name: 'row', children: ['chkAgree', 'legal'] }],
}) {}

/** Which parts of the form are complete. */
class Status extends define(Display, { type: 'registration_status' }) {
  /**
   * There may be no record yet, and then nothing is shown.
   */
  override template(entered: Registration | null) {
    if (!entered) return html``;
    // The judgement comes from the registration's own validation, so this display keeps no rules
    // that could drift away from it.
    const { linkAccountValid, personalInformationValid, securityDetailsValid } = getValidationStatus(entered);
    const row = (text: string, isDone: boolean) =>
      html`<div class=${`status ${isDone ? 'good checked' : 'soft'}`}>
        ${text}${isDone ? icon('check') : ''}
      </div>`;
    return html`${row('Account Information', linkAccountValid)}
    ${row('Personal Information', personalInformationValid)} ${row('Security Details', securityDetailsValid)}`;
  }
}

/**
 * The smaller forms come from the same inputsOf(Registration) as this one, so a field name used in
 * any of them refers to that record.
 */
export class RegistrationForm extends define(input.Form, {
  type: 'registration_form',
  eConfig: {
    columns: element(FieldRow),
    left: element(Container, { cls: 'form', flex: 5 }),
    right: element(Container, { cls: 'form registration-progress', flex: 3 }),
    accountRow: element(FieldRow),
    account: element(AccountInfo),
    assistance: element(Assistance),
    personal: element(PersonalInformation),
    securityRow: element(FieldRow),
    security: element(SecurityDetails),
    requirements: element(PasswordInstructions, { showTitle: false }),
    status: element(Status),
    terms: element(Terms),
  },
}) {
  static bindings = bindings<RegistrationForm>({
    // A narrow screen leaves out the status and the password requirements, and puts the assistance
    // after the security details instead of beside the account. The help of the password field
    // still opens the instructions there.
    eLayout() {
      if (!screen.isWide) return ['account', 'personal', 'security', 'assistance', 'terms'];
      return [
        {
          name: 'columns',
          children: [
            {
              name: 'left',
              children: [
                { name: 'accountRow', children: ['account', 'assistance'] },
                'personal',
                { name: 'securityRow', children: ['security', 'requirements'] },
              ],
            },
            { name: 'right', children: ['status', 'terms'] },
          ],
        },
      ];
    },
    assistance: { hidden: (me) => !me.getAccount()!.getChkLink()!.getValue() },
    status: { data: (me) => me.getValue() },
  });

  /**
   * Listens for the password field losing focus, not for each key, so nobody is warned about a
   * password that is half typed.
   */
  protected override ready() {
    super.ready();
    this.getSecurity()!
      .getTxtPassword()!
      .on('blur', (field) => void this.#judge(field));
  }

  /** Warns whoever goes on in the form; what may be sent is another matter. */
  async #judge(password: Password) {
    const text = password.getValue();
    // The second test allows letters, digits, underscores and hyphens and nothing else. 'Abcdef12'
    // is good; 'Abcdef1!' has the right length and kinds of characters but fails on its last one.
    const isGood = isPassword(text, 8) && /^[\w-]+$/.test(text);
    // Marked before the wait, so the field shows its state even if the person leaves the form and
    // gets no message.
    password.mark(!isGood);
    // During a blur the next element doesn't have the focus yet, so where the person went can be
    // read only afterwards. Waiting for the end of the tap also keeps the message from opening
    // under a finger that is still down.
    await endOfTap();
    const next = document.activeElement;
    // Focus on another control of this form counts as going on. If it went outside, say to a
    // button that leaves the page, or nowhere, so that the body is active, or back to the
    // password, no message gets in the way.
    const hasGoneOn = next !== password.control && this.el.contains(next);
    if (!isGood && hasGoneOn) await alert({ title: 'Error', message: passwordWarning });
  }
}
