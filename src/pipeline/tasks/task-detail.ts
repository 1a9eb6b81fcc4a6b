/*
 * Shows one activity as a gauge and labelled facts, and puts a form in their place while isEditing
 * is true. The task is either handed in or loaded by its id, and until it is there the waiting
 * display stands alone unless editing has been switched on. One footer button first starts editing
 * and then saves, and a successful save ends editing. The history and attachments pages are made
 * from the same task object, while a separate store of the project's tasks names the predecessor
 * and feeds the form's choice of one.
 */
import { AttachmentsForm } from '../../components/attachments/attachments-form';
import { joinedTexts } from '../../components/catch-up';
import { typed } from '../../components/displays/contact';
import { dayText } from '../../components/displays/due';
import { facts } from '../../components/displays/labelled';
import { Waiting } from '../../components/displays/waiting';
import { FormFooter } from '../../components/fields';
import { renewWhenOld } from '../../components/renew-when-changed';
import { submit } from '../../components/submit';
import { Tools, type Tool } from '../../components/tools/tools';
import { trackEvent } from '../../foundation/analytics';
import { Gauge } from '../../foundation/charts/gauge';
import {
  bindings,
  Container,
  create,
  define,
  Display,
  element,
  html,
  nothing,
} from '../../foundation/component';
import { formatCount, formatNumber } from '../../foundation/number';
import { mayWriteTasks } from '../access';
import { goToTask } from '../links';
import { projectTracking, taskDetail } from '../operations';
import { Task, Tasks } from '../records/task';
import { TaskHistory } from './task-history';
import { EditTaskForm } from './task-form';

/**
 * Draws nothing without a task. The predecessor comes in as a text of its own, because the task
 * holds just an id and the page looks up how it reads. Savings of null leave the value empty,
 * whereas 0 is a figure and gets formatted.
 */
class Facts extends define(Display, {
  type: 'project_task_facts',
  settings: { task: null as Task | null, predecessor: '' },
}) {
  static css = 'section';
  override template() {
    const task = this.getTask();
    if (!task) return nothing;
    return facts([
      ['TASK ID', html`<span class="code">${task.TASK_ID}</span>`],
      ['Description', typed(task.TASK_DESCRIPTION)],
      ['Assigned To', task.ASSIGNED_TO],
      ['Estimated Start', dayText(task.ESTIMATED_START)],
      ['Estimated Finish', dayText(task.ESTIMATED_FINISH)],
      ['Actual Start', dayText(task.ACTUAL_START)],
      [
        'Estimated Savings',
        task.ESTIMATED_SAVINGS === null ? '' : formatNumber(task.ESTIMATED_SAVINGS, { separators: true }),
      ],
      ['Status', task.statusText],
      ['Status Reason', task.STATUS_REASON],
      ['Notes', typed(task.NOTES)],
      ['Predecessor', this.getPredecessor()],
    ]);
  }
}

/**
 * The subject of these tools is the page itself, bound below, so `task` here is the page's getter
 * and `page` calls its methods.
 */
const tools: readonly Tool<TaskDetail>[] = [
  {
    text: 'History',
    mark: ({ task }) => task?.TASK_HISTORY.length ?? 0,
    page: (page) => page.history(),
  },
  {
    text: 'Attachments',
    mark: ({ task }) => task && formatCount(task.ATTACH_CNT),
    page: (page) => page.attachments(),
  },
];

/** One activity of an opportunity, which is changed on a copy. */
export class TaskDetail extends define(Container, {
  type: 'project_task_detail',
  settings: {
    title: 'Activities',
    scrollable: true,
    projectNo: '',
    taskId: '',
    task: null as Task | null,
    isEditing: false,
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The activity' }),
    gauge: element(Gauge, { name: 'Complete', cls: 'section' }),
    facts: element(Facts),
    form: element(EditTaskForm),
    tools: element(Tools, { cls: 'form', tools }),
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<TaskDetail>({
    subTitle: (me) => me.getTask()?.TASK_DESCRIPTION,
    route: (me) => goToTask.hash({ projectNo: me.getProjectNo(), taskId: me.getTaskId() }),
    waiting: { when: (me) => !me.getTask(), load: (me) => () => me.#load() },
    gauge: {
      // The same condition stands on the facts, so both give way to the form together. Reading the
      // percentage with `!` counts on it.
      when: (me) => !!me.getTask() && !me.getIsEditing(),
      percent: (me) => me.getTask()!.PERCENT_COMPLETE,
    },
    facts: {
      when: (me) => !!me.getTask() && !me.getIsEditing(),
      task: (me) => me.getTask(),
      predecessor: (me) => {
        const id = me.getTask()?.PREDECESSOR ?? '';
        // Falls back to the bare id while the tasks aren't loaded or none of them matches: '1-02'
        // reads as that row's TASK_DISPLAY if the row is there, and as '1-02' if not.
        return me.#tasks.allRows.find(({ TASK_ID }) => TASK_ID === id)?.TASK_DISPLAY ?? id;
      },
    },
    form: {
      when: (me) => me.getIsEditing(),
      original: (me) => me.getTask(),
      tasks: (me) => me.#tasks,
    },
    tools: { when: (me) => !!me.getTask(), subject: (me) => me },
    footer: {
      // Whoever has gone to another location meanwhile hears that they can't save there.
      when: (me) => !!me.getTask() && (me.getIsEditing() || mayWriteTasks()),
      // Edit sends nothing; it flips the setting, which brings in the form that #save() reads.
      btnSave: (me) =>
        me.getIsEditing()
          ? { text: 'Done', kind: 'go', handler: () => me.#save() }
          : { text: 'Edit', kind: 'steel', handler: () => me.setIsEditing(true) },
    },
    trackViewConfig: (me) => ({ category: 'Projects/Tasks/Detail', linker: [me.getTaskId()] }),
  });

  /**
   * Serves the predecessor alone, as a text in the facts and as a choice in the form. The task
   * shown comes from the setting or from #load(), not from here.
   */
  readonly #tasks = new Tasks();

  /**
   * Ties the store to the project, and has the current task load again into the same object when
   * it is renewed, so that no new one has to be set.
   */
  protected override ready() {
    super.ready();
    this.keep(this.#tasks).setParams({ PROJECT_CONTROL_NO: this.getProjectNo() });
    // Its history goes on with each change.
    renewWhenOld(
      this,
      () => Task.source,
      (told) => this.getTask()?.load({}, { told }),
    );
  }

  get task() {
    return this.getTask();
  }

  /**
   * Sets the task only once it has loaded, so a failed load leaves the waiting display in place,
   * which also gets the answer.
   */
  async #load() {
    const task = new Task();
    const isLoaded = await task.load({ TASK_ID: this.getTaskId() });
    if (isLoaded) this.setTask(task);
    return isLoaded;
  }

  /**
   * Takes the assignee's selection before anything is awaited. `joined` is filled by send and read
   * by made, so it must live outside both; with nobody selected, made adds no ASSIGNED_TO.
   */
  async #save() {
    const form = this.getForm()!;
    const assignee = form.getSelAssigned()!.getSelection();
    let joined = {};
    const isSaved = await submit({
      form,
      check: null,
      send: async (task: Task) => {
        joined = await joinedTexts(task, ['NOTES'], {
          operation: taskDetail,
          params: { TASK_ID: task.TASK_ID },
        });
        // Spread last, so a joined NOTES wins over the one from the form. made gives back the same
        // object, and with it the text that was really sent.
        return projectTracking.updateTask({ ...task.updateBody(), ...joined });
      },
      // An employee is sent by number and read by name.
      made: () => ({ ...joined, ...(assignee && { ASSIGNED_TO: assignee.get('EMP_DISPLAY_NAME') }) }),
      done: 'Task details were sucessfully updated',
    });
    if (isSaved) this.setIsEditing(false);
  }

  history() {
    const { task } = this;
    return task && create(TaskHistory, { entries: task.TASK_HISTORY, beside: this.getBeside() });
  }

  /**
   * Both handlers hold on to the task the page was opened for, and the page is handed back without
   * being shown here.
   */
  attachments() {
    const { task } = this;
    if (!task) return null;
    const page = create(AttachmentsForm, {
      title: 'Task Attachments',
      ctlNo: task.ATTACHMENT_CONTROL_NO,
      entity: 'prjtrack',
      beside: this.getBeside(),
    });
    page.on('attachment_viewed', (_page, { USER_FILE }) =>
      trackEvent('Projects/Tasks/Detail/View Attachment', [task.TASK_ID, USER_FILE]),
    );
    // The mark on the Attachments tool is read from ATTACH_CNT, so the count is carried over
    // whenever the rows change. A store that hasn't loaded is passed over, since its count says
    // nothing yet.
    page.on('store_data_changed', (_page, store) => {
      if (store?.hasLoaded) task.set({ ATTACH_CNT: store.count });
    });
    return page;
  }
}
