/*
 * Builds the forms for creating and for editing a task on one base, which adds the choice of a
 * predecessor. Each input is tied to a named field of the record. Whoever holds the form hands in
 * the store of tasks, and without it no predecessor is offered. The base filters that very store,
 * so the task at hand and those directly under it drop out of the choice.
 */
import { DatePicker } from '../../components/dates';
import { inputsOf, NumberField, StepSlider, Text, TextArea } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import type { Store } from '../../data/store';
import { bindings, define } from '../../foundation/component';
import { Task } from '../records/task';

const task = inputsOf(Task);
/**
 * `optional` is put straight behind the label and so brings its own leading space: 'Estimated
 * Start' and ' (Opt.)' give 'Estimated Start (Opt.)'. Without it the placeholder is the label.
 */
const day = (name: 'ESTIMATED_START' | 'ESTIMATED_FINISH' | 'ACTUAL_START', label: string, optional = '') =>
  task(DatePicker, name, { label, placeholder: label + optional, clearable: true });

/** Which activity has to be done before; one can't wait for itself or its own parts. */
const mayPrecede =
  (id: string) =>
  ({ TASK_ID, PARENT_TASK_ID }: Task) =>
    !id || (TASK_ID !== id && PARENT_TASK_ID !== id);

abstract class TaskForm extends define(task.Form, {
  type: 'project_task_form',
  settings: { tasks: null as Store<Task> | null },
  eConfig: {
    selPredecessor: task(fastFind.FastFind, 'PREDECESSOR', {
      label: 'Predecessor',
      placeholder: 'Select Predecessor (Opt.)',
      queryMode: 'local',
      queryParam: 'TASK_DISPLAY',
      displayField: 'TASK_DISPLAY',
      valueField: 'TASK_ID',
      minChars: 0,
      anyMatch: true,
    }),
  },
}) {
  /**
   * The choice appears only if at least one task may come before. In a project whose single task
   * is the one being edited there is none, so the input stays away.
   */
  static bindings = bindings<TaskForm>({
    selPredecessor: {
      // Also while the text that is typed matches none of them.
      when: (me) => !!me.getTasks()?.allRows.some(mayPrecede(me.getValue().TASK_ID)),
      store: (me) => me.getTasks(),
    },
  });

  /**
   * Follows both the store and the id, as either may be set later than the form is made. With id
   * '1-01' the filter drops '1-01' and the rows whose parent it is, and keeps '1-02'; an empty id
   * lets all rows through.
   */
  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getTasks(), this.getValue().TASK_ID] as const,
      ([tasks, id]) => tasks?.filter({ id: 'predecessors', property: 'TASK_ID', filterFn: mayPrecede(id) }),
    );
  }
}

/**
 * Marks no input as required, unlike the form for a new task. The layout also names
 * selPredecessor, which comes from the base and would otherwise be missed when reading the inputs
 * here.
 */
export class EditTaskForm extends define(TaskForm, {
  type: 'project_task_edit_form',
  eConfig: {
    slider: task(StepSlider, 'PERCENT_COMPLETE', { label: 'Percentage Complete', step: 25 }),
    txtDescription: task(TextArea, 'TASK_DESCRIPTION', { label: 'Description' }),
    selAssigned: task(fastFind.Employee, 'ASSIGNED_TO', {
      label: 'Assigned To',
      placeholder: 'Select Assignee',
    }),
    dtStart: day('ESTIMATED_START', 'Estimated Start'),
    dtFinish: day('ESTIMATED_FINISH', 'Estimated Finish'),
    dtActual: day('ACTUAL_START', 'Actual Start'),
    numSavings: task(NumberField, 'ESTIMATED_SAVINGS', { label: 'Estimated Savings' }),
    txtReason: task(Text, 'STATUS_REASON', { label: 'Status Reason' }),
    txtNotes: task(TextArea, 'NOTES', { label: 'Notes' }),
  },
  eLayout: [
    'slider',
    'txtDescription',
    'selAssigned',
    'dtStart',
    'dtFinish',
    'dtActual',
    'numSavings',
    'txtReason',
    'txtNotes',
    'selPredecessor',
  ],
}) {}

/**
 * Requires a description and an assignee; the placeholders of the others say that they may be left
 * out. Progress, actual start and status reason are asked for only when editing.
 */
export class CreateTaskForm extends define(TaskForm, {
  type: 'project_task_create_form',
  eConfig: {
    txtDescription: task(TextArea, 'TASK_DESCRIPTION', {
      label: 'Description',
      placeholder: 'Enter Description',
      errorName: 'Activity Description',
      required: true,
    }),
    dtStart: day('ESTIMATED_START', 'Estimated Start', ' (Opt.)'),
    dtFinish: day('ESTIMATED_FINISH', 'Estimated Finish', ' (Opt.)'),
    selAssigned: task(fastFind.Employee, 'ASSIGNED_TO', {
      label: 'Assign To',
      placeholder: 'Select Assignee',
      required: true,
    }),
    numSavings: task(NumberField, 'ESTIMATED_SAVINGS', {
      label: 'Estimated Savings',
      placeholder: 'Estimated Savings (Opt.)',
    }),
    txtNotes: task(TextArea, 'NOTES', { label: 'Notebook', placeholder: 'Enter Notes (Opt.)' }),
  },
  eLayout: [
    'txtDescription',
    'dtStart',
    'dtFinish',
    'selAssigned',
    'numSavings',
    'txtNotes',
    'selPredecessor',
  ],
}) {}
