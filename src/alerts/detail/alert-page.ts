/*
 * Shows one alert with its main facts, the tools that lead on from it and a panel of actions. The
 * page starts with an empty alert and a waiting display that loads it by alertId; once the alert
 * has its ID, the bindings put summary, tools and actions in place of the waiting. A later change
 * of the rule loads the same record again, so the parts bound to it need not be replaced.
 */
import { Waiting } from '../../components/displays/waiting';
import { facts } from '../../components/displays/labelled';
import { ActionPanel } from '../../components/panels/action-panel';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { Tools } from '../../components/tools/tools';
import { unlessLeft } from '../../components/unless-left';
import { goToCreateActivity } from '../../activities/links';
import { bindings, Container, create, define, Display, element } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { formatDollars } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import { pruneEmpty } from '../../foundation/values';
import { goToAlert, goToRule } from '../links';
import { alertService } from '../operations';
import { Alert } from '../records/alert';
import { alertTools } from './alert-tools';
import { EditMedia } from './edit-media';

/**
 * Relies on the page to show it once the alert has come, since the template reads the alert
 * without a check for null.
 */
class Summary extends define(Display, {
  type: 'alerts_display_detail',
  settings: { alert: null as Alert | null },
}) {
  static css = 'section';

  override template() {
    const alert = this.getAlert()!;
    const { CATEGORY_DESC, TYPE_DESC, AMOUNT, CREATION_TMSTMP, TQ_LOC, CTL_NO, CTL_NO_DESC } = alert;
    // The label of the last fact comes with the alert itself, as what CTL_NO stands for differs
    // from alert to alert. An empty partner or number is handed on as null.
    return facts([
      ['Category', CATEGORY_DESC],
      ['Type', TYPE_DESC],
      ['Amount', formatDollars(AMOUNT)],
      ['Date', CREATION_TMSTMP ? writeDate(CREATION_TMSTMP, dateFormats.dateTime) : 'N/A'],
      ['TQ Location', TQ_LOC],
      ['Partner Name', alert.partner || null],
      [CTL_NO_DESC, CTL_NO || null],
    ]);
  }
}

/** One alert, and the way to whatever it is about. */
export class AlertPage extends define(Container, {
  type: 'alerts_page_alert',
  settings: { scrollable: true, alertId: '' },
  eConfig: {
    waiting: element(Waiting, { what: 'The alert' }),
    summary: element(Summary),
    tools: element(Tools, { cls: 'form', tools: alertTools }),
    actionPanel: element(ActionPanel, { title: 'Actions' }),
  },
  eLayout: ['waiting', 'summary', 'tools'],
}) {
  /**
   * The load entry gives back a function, so the request goes out when that is called and not when
   * the binding is read.
   */
  static bindings = bindings<AlertPage>({
    title: (me) => me.alert.NAME || 'Alert Detail',
    subTitle: (me) => (me.isThere ? me.alert.partner : undefined),
    route: (me) => goToAlert.hash({ id: me.getAlertId() }),
    trackViewConfig: (me) => ({ category: 'Alert/Detail', linker: [me.getAlertId()] }),
    waiting: { when: (me) => !me.isThere, load: (me) => () => me.alert.load({ ID: me.getAlertId() }) },
    summary: { when: (me) => me.isThere, alert: (me) => me.alert },
    tools: { when: (me) => me.isThere, subject: (me) => me.alert },
    actionPanel: {
      when: (me) => me.isThere,
      actions: (me) => [
        {
          text: 'Edit Alert Rules',
          icon: 'pencil-alt',
          // Leads to the rule by its own id, CONFIGURATION_ID, and not by that of the alert.
          handler: () => goToRule({ id: me.alert.CONFIGURATION_ID }, { force: true }),
        },
        {
          text: 'Edit Alert Notifications',
          icon: 'bell',
          handler: () => me.#editMedia(),
        },
        { text: 'Create Activity', icon: 'running', handler: () => createActivity(me.alert) },
      ],
    },
  });

  /** Empty until it has come. */
  readonly alert = new Alert();

  /**
   * A loaded alert has an ID and the one the page starts with has none, so this tells the two
   * apart without a flag to keep in step.
   */
  get isThere() {
    return !!this.alert.ID;
  }

  protected override ready() {
    // While the alert is not there yet, a change is passed over: the record has no ID to load by,
    // and the first load will bring the new state anyway.
    super.ready();
    // Its rule says what is told of it, and leads back here.
    renewWhenChanged(
      this,
      () => alertService.rule.operation,
      (told) => this.isThere && this.alert.load({}, { told }),
    );
  }

  /** All media are saved together, and its rule may have others by now. */
  async #editMedia() {
    const { alert } = this;
    const isLoaded = await unlessLeft(alert.load());
    // The page may have ended while the alert was loading. Then, or when the load has failed, no
    // dialog opens.
    if (isLoaded && !this.isEnded) create(EditMedia, { alert }).show();
  }
}

/**
 * The result has the field names that the page for a new activity reads from its address. For a
 * partner other than a customer, the false in customer spreads to nothing, so that just the
 * location is handed over.
 */
function createActivity({ TQ_LOC: ACCT_TQ_LOC, PARTNER_ID, PARTNER_TYPE, PARTNER_NAME }: Alert) {
  const customer = PARTNER_TYPE === 'C' && { ACCT: PARTNER_ID, CUSTOMER_NAME: PARTNER_NAME };
  return goToCreateActivity(pruneEmpty({ ACCT_TQ_LOC, ...customer }), { force: true });
}
