import { activityService } from '../activities/operations';
import { CLASS, STATUS } from '../activities/records/activity';
import { alertService } from '../alerts/operations';
import { addDays } from '../components/dates/calendar';
import { workingDay } from '../components/dates/period';
import { today } from '../components/dates/today';
import type { Operation } from '../data/request/operation';
import { serverRoots } from '../data/request/server-roots';
import { sessionLink } from '../data/request/session-link';
import { sendWith, transport } from '../data/request/transport';
import { user } from '../data/session/current';
import { isOnline } from '../data/session/network';
import { writeDate } from '../foundation/date-pattern';
import { leadsManagement } from '../leads/operations';
import { salesPlan } from '../plans/operations';
import { currentAnnouncements, insight, performanceSummary } from '../sales/operations';

type Question = readonly [Operation, Record<string, string>];

const mayAsk = ([{ rights }]: Question) => !rights || user.hasAccess(rights);

/** What the cards of Home ask for where somebody has just signed in, in the same words. */
function questions(TQ_LOC: string): Question[] {
  const ROLLUP_TYPE = user.currentRole ?? '';
  const { TEAM_ID } = user.rollupInfo;
  const day = (date: Date) => writeDate(date, 'm/d/Y');
  return [
    [performanceSummary, { TQ_LOC, BUS_PERIOD: day(workingDay(today())), REQUEST_TYPE: 'DAILY' }],
    [insight, { TQ_LOC, BUS_PERIOD: day(addDays(today(), -1)), REQUEST_TYPE: 'MTD' }],
    [currentAnnouncements, {}],
    [salesPlan.getSalesPlanRollup.operation, { TQ_LOC, ROLLUP_TYPE }],
    [salesPlan.getCallPlanRollup.operation, { TQ_LOC, ROLLUP_TYPE }],
    [leadsManagement.getSummary.operation, { TQ_LOC }],
    [alertService.summary.operation, { TQ_LOC }],
    [
      activityService.count.operation,
      {
        ACCT_TQ_LOC: TQ_LOC,
        ...(TEAM_ID && { TEAM_ID }),
        ACTIVITY_CLASSF_CD: JSON.stringify(Object.values(CLASS)),
        STATUS_CD: JSON.stringify([STATUS.open, STATUS.active]),
      },
    ],
  ];
}

/** Nobody takes figures for new that were asked for longer ago, in milliseconds. */
const brief = 5000;

const keyOf = (url: string, body: unknown) => `${url}?${String(body)}`;

function ask([{ name }, params]: Question): [string, Promise<Response>] {
  const url = serverRoots.samRoot + name;
  const body = new URLSearchParams(params);
  const { ending } = sessionLink();
  const reply = fetch(url, { method: 'POST', credentials: 'include', body, signal: ending });
  // Whoever asks for it hears of a failure.
  reply.catch(() => {});
  return [keyOf(url, body), reply];
}

/** As the same request would end if it had only now been sent. */
const answered = (reply: Promise<Response>, signal: AbortSignal) =>
  Promise.race([
    reply,
    new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason))),
  ]);

let goOn = () => {};

// It is heard before the pages of somebody new are built, which takes a slow phone longer than the answers do.
user.on('rollup_changed', (_user, location, before) => {
  goOn();
  if (!location || before || !isOnline() || document.hidden) return;
  const { person } = user;
  const send = transport;
  const replies = new Map(questions(location.id).filter(mayAsk).map(ask));
  goOn = sendWith((url, init, heard) => {
    const key = keyOf(url, init.body);
    const reply = user.person === person && replies.get(key);
    replies.delete(key);
    return reply ? answered(reply, init.signal!) : send(url, init, heard);
  });
  setTimeout(goOn, brief);
});
