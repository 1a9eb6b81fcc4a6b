/*
 * Lists the people who look after a national account, with their phone numbers and mail addresses.
 * The store reads them through the accountTeam operation, with parameters that the list derives
 * from its snapshot. Each row becomes a TeamMember, whose getters add the texts that people see,
 * so that the search finds those as well as the server's own values. AccountTeam needs a snapshot
 * before its parameters are worked out.
 */
import { serverSource } from '../../data/request/server-source';
import { each, record, text } from '../../data/record';
import { store } from '../../data/store';
import { lines, mailLink, phoneLink, phoneText } from '../../components/displays/contact';
import { List } from '../../components/list/list';
import { bindings, define, html, nothing } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { accountTeam } from '../operations';
import { nameOf, type Snapshot } from '../snapshot';

/**
 * Codes other than these two have no word and are shown as nothing.
 */
const types: Readonly<Record<string, string>> = { P: 'Primary', S: 'Secondary' };

/** Somebody who looks after a national account. */
export class TeamMember extends record('account team member', {
  CONTACT_NAME: text({ convert: toProperCase }),
  ...each(text(), ['CONTACT_INTNET_ID', 'CONTACT_PHONE_NO', 'PHONE', 'PRI_SEC_CD']),
  /** Titles count only with it. */
  CTL_NO: text(),
  ...each(text({ convert: toProperCase }), ['JOB_TITLE', 'PROJECT_TITLE']),
}) {
  get PRI_SEC_DESC() {
    return types[this.PRI_SEC_CD] ?? '';
  }

  /** As it stands in the list. */
  get PHONE_TEXT() {
    // Turns '5815550143' into '(581) 555-0143', so that a number copied from the list is found
    // too.
    return phoneText(this.CONTACT_PHONE_NO);
  }
}

const Team = store({ model: TeamMember, source: serverSource(accountTeam) });

/**
 * Holds the phone number both as digits and as shown, and the type by its word instead of its
 * code. A field that isn't named here can't be found by the search.
 */
const searched = [
  'CONTACT_NAME',
  'CONTACT_PHONE_NO',
  'PHONE_TEXT',
  'CONTACT_INTNET_ID',
  'PRI_SEC_DESC',
  'JOB_TITLE',
  'PROJECT_TITLE',
] as const;

/** Whoever looks after a national account, and how to reach them. */
export class AccountTeam extends define(List<TeamMember>, {
  type: 'customer_contacts',
  settings: {
    title: 'Corporate Account Team',
    store: Team,
    snapshot: null as Snapshot | null,
    loadOnPainted: true,
    disableTap: true,
  },
  eConfig: {
    rowSearch: { placeholder: 'Search for Contact', searched },
    columnHeader: {
      headers: [
        { text: 'Name', sort: 'CONTACT_NAME', flex: '7' },
        { text: 'Type', sort: 'PRI_SEC_CD', isEnd: true, flex: '3' },
      ],
    },
  },
}) {
  static bindings = bindings<AccountTeam>({
    // Copes with a missing snapshot, while the parameters and the tracking below rely on one being
    // set.
    subTitle: (me) => nameOf(me.getSnapshot()),
    params: (me) => {
      const { params, controlNo } = me.getSnapshot()!.account;
      // The control number goes by another name on the server and is added to the account's own
      // parameters.
      return { ...params, PA_CA_CTL_NO: controlNo };
    },
    trackViewConfig: (me) => ({
      category: 'Customers/Snapshot/Contacts',
      linker: Object.values(me.getSnapshot()!.account.query),
    }),
  });

  /**
   * Both titles are left out without a CTL_NO, even if the server sent them. A missing name is
   * replaced by No Name in a softer tone, and the mail address is put in lower case for its link.
   */
  protected override row(member: TeamMember) {
    const { CONTACT_NAME, PRI_SEC_DESC, CTL_NO, JOB_TITLE, PROJECT_TITLE } = member;
    const { CONTACT_PHONE_NO, PHONE, CONTACT_INTNET_ID } = member;
    return html`<span class="main"
      ><span class="name ${CONTACT_NAME ? '' : 'soft'}">${CONTACT_NAME || 'No Name'}</span
      ><span class="amount soft">${PRI_SEC_DESC}</span
      ><span
        >${lines(
          ...(CTL_NO ? [JOB_TITLE, PROJECT_TITLE] : []),
          phoneLink(CONTACT_PHONE_NO),
          phoneLink(PHONE),
          CONTACT_INTNET_ID ? mailLink(CONTACT_INTNET_ID.toLowerCase()) : nothing,
        )}</span
      ></span
    >`;
  }
}
