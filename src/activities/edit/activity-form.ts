import { AttachmentsForm } from '../../components/attachments/attachments-form';
import { DatePicker } from '../../components/dates';
import { inputsOf, Text, ValidCodes } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import type { Local } from '../../data/common/customer-summary';
import { user } from '../../data/session/current';
import { bindings, define, element } from '../../foundation/component';
import { Activity, CLASS } from '../records/activity';
import { AssigneeList, CommentList, MeetingList, ProductList } from './sections';

const activity = inputsOf(Activity);

/** Files and comments, which any activity has. */
abstract class AnyActivityForm extends define(activity.Form, {
  type: 'activities_form',
  eConfig: {
    txtSubject: activity(Text, 'ACTIVITY_DESCRIPTION', {
      label: 'Subject',
      placeholder: 'Subject',
      maxLength: 200,
      required: true,
    }),
    dtDue: activity(DatePicker, 'DUE_DATE', {
      label: 'Due Date',
      placeholder: 'Select Date (Optional)',
      clearable: true,
    }),
    selCustomer: activity(fastFind.Customer, 'ACCT', {
      label: 'Customer',
      localPlaceholder: 'Select Customer (Optional)',
      selType: null,
    }),
    txtLead: activity(Text, 'LEAD_NAME', { label: 'Lead', readOnly: true }),
    selType: activity(ValidCodes, 'ACTV_TYPE_CD', {
      label: 'Activity Type',
      placeholder: 'Select Activity',
      codeType: 'valid_codes_activity_types',
      valueField: 'ACTV_TYPE_CD',
      filters: [{ property: 'ACTV_CLASSF_CD', value: CLASS.general }],
      required: true,
    }),
    selStatus: activity(ValidCodes, 'STATUS_CD', {
      label: 'Status',
      placeholder: 'Select Status',
      codeType: 'valid_codes_activity_statuses',
      required: true,
    }),
    comments: element(CommentList),
    newFiles: element(AttachmentsForm, { entity: 'actvty', mode: 'local' }),
    files: element(AttachmentsForm, { entity: 'actvty' }),
  },
}) {
  static bindings = bindings<AnyActivityForm>({
    selCustomer: {
      when: (me) => !me.getValue().LEAD_ID,
      initCustomer: (me) => me.#customer,
    },
    txtLead: { when: (me) => !!me.getValue().LEAD_ID },
    selStatus: { when: (me) => me.getValue().isSaved },
    comments: { store: (me) => me.getValue().COMMENTS },
    // A new activity takes its files along; one that the server knows has them there.
    newFiles: { when: (me) => !me.getValue().isSaved, store: (me) => me.getValue().ATTACHMENTS },
    files: { when: (me) => me.getValue().isSaved, ctlNo: (me) => me.getValue().ACTIVITY_CTL_NO },
  });

  /** A team looks after the customers of several branches; it may be a colleague's. */
  protected get isOfTeam() {
    const { ACCT_TQ_LOC, TEAM_ID } = this.getValue();
    return (!!TEAM_ID && TEAM_ID === ACCT_TQ_LOC) || !!user.fetchRollupNode(ACCT_TQ_LOC)?.isTeam;
  }

  get #customer() {
    const { ACCT, ACCT_TQ_LOC, CUSTOMER_NAME } = this.getValue();
    // An account's number begins with its branch, which nobody knows here.
    const TQ_LOC = this.isOfTeam ? '' : ACCT_TQ_LOC;
    return ACCT ? { CUSTOMER_NO: ACCT, TQ_LOC, CUSTOMER_NAME } : null;
  }
}

/** An activity that staff have planned themselves. */
export class ActivityForm extends define(AnyActivityForm, {
  type: 'activities_form_info',
  settings: {
    /** It was begun for this customer. */
    forceCustomer: false,
    /** Where its customer is searched: whoever is chosen takes the activity along to their branch, but not the search. */
    searched: null as string | null,
  },
  eConfig: {
    selLocation: activity(fastFind.Location, 'ACCT_TQ_LOC', {
      label: 'TQ Location',
      placeholder: 'Select Location (Optional)',
      defaultToCurrent: false,
      store: { filters: [{ property: 'isTeam', value: false }] },
    }),
    assignees: element(AssigneeList),
    meetings: element(MeetingList),
    products: element(ProductList),
  },
  eLayout: [
    'selLocation',
    'selCustomer',
    'txtLead',
    'txtSubject',
    'dtDue',
    'selStatus',
    'selType',
    'assignees',
    'meetings',
    'products',
    'comments',
    'newFiles',
    'files',
  ],
}) {
  static bindings = bindings<ActivityForm>({
    selLocation: {
      when: (me) => !me.getValue().isSaved || !!me.getValue().ACCT_TQ_LOC,
      readOnly: (me) => me.getForceCustomer() || me.getValue().isSaved,
    },
    selCustomer: { readOnly: (me) => me.getForceCustomer(), tqLoc: (me) => me.getSearched() },
    assignees: { store: (me) => me.getValue().CHILDREN },
    meetings: { store: (me) => me.getValue().MEETINGS },
    products: { store: (me) => me.getValue().PRODUCT_GROUPS },
  });

  /** A meeting that the server hasn't taken yet would be lost with the page, also once the activity is saved. */
  override get isChanged() {
    return super.isChanged || this.getValue().MEETINGS.rows.some(({ isPlanned }) => isPlanned);
  }

  protected override ready() {
    super.ready();
    const chosen = () => this.getSelCustomer()?.getSelection() as Local | null | undefined;
    // The activity is where its customer is, unless a team looks after both.
    this.follow(chosen, (customer) => {
      if (customer?.TQ_LOC && !this.isOfTeam) this.getValue().ACCT_TQ_LOC = customer.TQ_LOC;
    });
    this.setSearched(this.getValue().ACCT_TQ_LOC || null);
    this.followChange(
      () => this.getValue().ACCT_TQ_LOC,
      (tqLoc) => {
        const customer = chosen();
        // Whoever has tapped the wrong one finds the right one, also at another branch.
        if (customer?.TQ_LOC === tqLoc) return;
        this.setSearched(tqLoc || null);
        if (customer && !this.isOfTeam) this.getSelCustomer()!.setSelection(null);
      },
    );
  }
}

/** An activity that another system has asked for. */
export class IntegratedActivityForm extends define(AnyActivityForm, {
  type: 'activities_integrated_form_info',
  eConfig: {
    selCustomer: { readOnly: true },
    selStatus: { readOnly: true },
    selType: {
      label: 'Activity',
      readOnly: true,
      filters: [{ property: 'ACTV_CLASSF_CD', value: CLASS.integrated }],
    },
    selAssigned: activity(fastFind.Employee, 'ASSIGNED_EMP_ID', {
      label: 'Assigned To',
      placeholder: 'Select Employee',
    }),
  },
  eLayout: [
    'txtSubject',
    'dtDue',
    'selAssigned',
    'selCustomer',
    'txtLead',
    'selType',
    'selStatus',
    'comments',
    'newFiles',
    'files',
  ],
}) {
  static bindings = bindings<IntegratedActivityForm>({
    // The list has nobody who has left the company.
    selAssigned: { displayValue: (me) => me.getValue().ASSIGNED_NAME },
  });
}
