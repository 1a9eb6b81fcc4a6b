/*
 * Draws a checkbox for each attachment in the store that the caller passes in. Ticking one flips
 * SELECTED on the row itself, so the choice lives in that store and not in this display.
 */
import { renewWhenSeen } from '../../../../components/renew-when-seen';
import type { Attachment } from '../../../../data/common/attachment';
import type { Store } from '../../../../data/store';
import { define, Display, html } from '../../../../foundation/component';

/** Which attachments of an order go to the customer with its confirmation. */
export class TransmittedFiles extends define(Display, {
  type: 'attachment_transmit_list_group',
  settings: { store: null as Store<Attachment> | null },
}) {
  protected override ready() {
    super.ready();
    renewWhenSeen(this, () => [this.getStore()]);
  }

  override template() {
    const store = this.getStore();
    // Without a store there are no rows and no note either. "No Attachments" shows only once a
    // load has finished and brought nothing, so an unfinished load isn't taken for an empty list.
    const files = store?.allRows ?? [];
    const choose = (file: Attachment) => file.setAny('SELECTED', !file.get('SELECTED'));
    return html`<fieldset>
      <legend class="label">Attachment List</legend>
      ${files.map(
        (file) =>
          html`<label class="choice"
            ><input type="checkbox" .checked=${!!file.get('SELECTED')} @change=${() => choose(file)} /><span
              class="file-name"
              >${file.USER_FILE}</span
            ></label
          >`,
      )}
      ${files.length || !store?.hasLoaded ? '' : html`<p class="soft">No Attachments</p>`}
    </fieldset>`;
  }
}
