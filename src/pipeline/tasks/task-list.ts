/*
 * Lists the tasks of one project and leads on to the one that is tapped. The project number runs
 * through all of it: the route, the parameters of the request and the links to other pages are
 * built from it. What a row shows is taken from its Task alone.
 */
import { labelled } from '../../components/displays/labelled';
import { dayText } from '../../components/displays/due';
import { List } from '../../components/list/list';
import { bindings, define, html } from '../../foundation/component';
import { mayWriteTasks } from '../access';
import { goToCreateTask, goToTask, goToTasks } from '../links';
import { Tasks, type Task } from '../records/task';

/** What has to be done for an opportunity. */
export class TaskList extends define(List<Task>, {
  type: 'project_task_list',
  settings: { title: 'Activities', projectNo: '', store: Tasks, loadOnPainted: true, striped: true },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<TaskList>({
    route: (me) => goToTasks.hash({ projectNo: me.getProjectNo() }),
    params: (me) => ({ PROJECT_CONTROL_NO: me.getProjectNo() }),
    // Without the right to write the list of actions is empty, so the way to a new activity isn't
    // offered.
    actions: (me) =>
      mayWriteTasks()
        ? [
            {
              text: 'Create Activity',
              icon: 'plus',
              handler: () => goToCreateTask({ projectNo: me.getProjectNo() }, { force: true }),
            },
          ]
        : [],
  });

  protected override classOf() {
    return 'top';
  }

  /**
   * An estimated finish that yields no text reads 'N/A', so the label above it never stands alone.
   */
  protected override row({ TASK_DESCRIPTION, TASK_ID, ASSIGNED_TO, ESTIMATED_FINISH, statusText }: Task) {
    return html`<span class="main"
        ><span class="name">${TASK_DESCRIPTION}</span><span class="code">${TASK_ID}</span
        ><span class="small soft">${labelled('Assigned To', ASSIGNED_TO)}</span></span
      ><span class="end small"
        ><b>${statusText}</b><br /><span class="soft">Est. Finish</span><br />${
          dayText(ESTIMATED_FINISH) || 'N/A'
        }</span
      >`;
  }

  /**
   * Hands on the project number and the task's id, not the Task itself.
   */
  protected override onListItemTap({ TASK_ID: taskId }: Task) {
    return goToTask({ projectNo: this.getProjectNo(), taskId }, { force: true });
  }
}
