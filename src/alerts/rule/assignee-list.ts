/*
 * Lists the assignees of a rule and lets people add and remove them. AssigneeList owns the value;
 * Rows only draws it and reports the position of a row whose button was pressed. Both changes set
 * a new array, which flows back into Rows through the bindings. A read-only list has neither the
 * add button nor the remove buttons.
 */
import { AddButton } from '../../components/entries';
import { Input } from '../../components/fields';
import { notice } from '../../data/request/notice';
import { bindings, create, define, Display, element, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { AddAssignee, type Person } from './add-assignee';
import type { Subscriber } from './rule';

/**
 * Without a "remove" callback the rows are drawn without buttons.
 */
class Rows extends define(Display, {
  type: 'alerts_assignee_rows',
  settings: {
    assignees: [] as readonly Subscriber[],
    remove: null as ((at: number) => unknown) | null,
  },
}) {
  static css = 'paper rows';

  override template() {
    const remove = this.getRemove();
    return html`${this.getAssignees().map(
      ({ DISPLAY_NAME, EMAIL }, at) =>
        html`<div class="row top">
          <span class="main"
            ><span class="name">${DISPLAY_NAME}</span><span class="soft small">${EMAIL}</span></span
          >
          ${
            remove
              ? html`<button class="button bare" type="button" aria-label="Remove" @click=${() => remove(at)}>
                  ${icon('trash-alt')}
                </button>`
              : nothing
          }
        </div>`,
    )}`;
  }
}

/** Who gets the alerts, in the order in which they were chosen. */
export class AssigneeList extends define(Input, {
  type: 'alerts_list_subscribers',
  settings: { value: [] as readonly Subscriber[] },
  eConfig: {
    btnAdd: element(AddButton, { text: 'Add Assignee' }),
    rows: element(Rows),
  },
}) {
  static bindings = bindings<AssigneeList>({
    btnAdd: {
      when: (me) => !me.getReadOnly(),
      // The tray is made anew for each press, since it destroys itself when it hides.
      handler: (me) => () => create(AddAssignee, { add: (person: Person) => me.#add(person) }, me).show(),
    },
    rows: {
      assignees: (me) => me.getValue(),
      remove: (me) => (me.getReadOnly() ? null : (at: number) => me.#remove(at)),
    },
  });

  /**
   * Copies the four members out of the record, so the value holds plain objects, and appends them
   * to keep the order of choice.
   */
  #add({ ID, TYPE, DISPLAY_NAME, EMAIL }: Person) {
    this.setValue([...this.getValue(), { ID, TYPE, DISPLAY_NAME, EMAIL }]);
  }

  /**
   * The assignee is looked up before the question and removed by identity after it, as the list
   * may change meanwhile. With A, B, C and position 1, B is the one that goes, even if A has left
   * by then and B stands at 0.
   */
  async #remove(at: number) {
    const gone = this.getValue()[at]!;
    const message = `Are you sure you want to remove the assignee:\n"${gone.DISPLAY_NAME}"`;
    if (!(await notice.confirm({ title: 'Remove Assignee', message }))) return;
    this.setValue(this.getValue().filter((each) => each !== gone));
  }
}
