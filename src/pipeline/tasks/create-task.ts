import { FormFooter } from '../../components/fields';
import { findListed } from '../../components/find-created';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { trackEvent } from '../../foundation/analytics';
import { bindings, Container, define, element } from '../../foundation/component';
import { goToCreateTask } from '../links';
import { projectTracking, taskList } from '../operations';
import { Task, Tasks } from '../records/task';
import { CreateTaskForm } from './task-form';

/** Who does it is sent by number, and read by name. */
const said = ({ TASK_DESCRIPTION, ESTIMATED_START, ESTIMATED_FINISH, NOTES }: Task) => [
  TASK_DESCRIPTION,
  ESTIMATED_START,
  ESTIMATED_FINISH,
  NOTES,
];

/** Plans something to do for an opportunity. */
export class CreateTask extends define(Container, {
  type: 'project_tracking_task_create',
  settings: { title: 'Create Activity', scrollable: true, projectNo: '' },
  eConfig: { form: element(CreateTaskForm), footer: element(FormFooter, { btnCancel: null }) },
}) {
  static bindings = bindings<CreateTask>({
    subTitle: (me) => `Project: ${me.getProjectNo()}`,
    route: (me) => goToCreateTask.hash({ projectNo: me.getProjectNo() }),
    form: { tasks: (me) => me.#tasks },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  readonly #tasks = new Tasks();

  protected override ready() {
    super.ready();
    this.keep(this.#tasks).setParams({ PROJECT_CONTROL_NO: this.getProjectNo() });
  }

  /** Without an answer the opportunity says whether there is one more of these by now than when its page was opened. */
  #findCreated(task: Task) {
    const asked = { PROJECT_CONTROL_NO: this.getProjectNo() };
    return findListed<object>(taskList, asked, said(task), (row) => {
      const found = Task.read(row);
      const isNew = this.#tasks.hasLoaded && !this.#tasks.getById(found.TASK_ID);
      // One that came with the page may have been there before, or be what was sent from an earlier page without an answer.
      return isNew ? said(found) : said(found).slice(0, 1);
    });
  }

  #save() {
    const PROJECT_CONTROL_NO = this.getProjectNo();
    return submit({
      form: this.getForm()!,
      send: (task: Task) =>
        sendNew(
          'activity',
          task,
          (options) => projectTracking.createTask({ ...task.createBody(), PROJECT_CONTROL_NO }, options),
          this.#findCreated(task),
        ),
      saved: () =>
        trackEvent('Projects/Tasks/Create', [PROJECT_CONTROL_NO, this.getForm()!.getValue().ASSIGNED_TO]),
      done: 'The task was successfully created',
      leave: this,
    });
  }
}
