/*
 * Lets a person change the media settings of one alert and writes them to the rule that raised it.
 * The bindings fill the form from the alert. On save the form is read back, sent under the number
 * of the rule and also set on the alert record, so that both tell the same.
 */
import { Tray } from '../../components/panels/tray';
import { submit } from '../../components/submit';
import { bindings, define, element } from '../../foundation/component';
import { alertService } from '../operations';
import type { Alert } from '../records/alert';
import { MediaFields } from '../rule/media';
import type { Media } from '../rule/rule';

/** How people hear of alerts such as this one: that is said by the rule which has raised it. */
export class EditMedia extends define(Tray, {
  type: 'alerts_panel_edit_media',
  settings: { title: 'Edit Alert Media', destroyOnHide: true, alert: null as Alert | null },
  eConfig: { media: element(MediaFields, { title: 'Alert Media Options', cls: 'form' }) },
}) {
  /**
   * The form gets a shallow copy of MEDIA, so assigning to its fields leaves the alert's own
   * object as it was.
   */
  static bindings = bindings<EditMedia>({
    media: { value: (me) => ({ ...me.getAlert()!.MEDIA }), allowSms: (me) => me.getAlert()!.SMS_ALLOWED },
  });

  protected override save() {
    const alert = this.getAlert()!;
    const MEDIA = this.getMedia()!.getValues() as unknown as Media;
    // The request wants the rule numbers as JSON text: a CONFIGURATION_ID of '42' is sent as [42],
    // with a number inside.
    const IDS = JSON.stringify([Number(alert.CONFIGURATION_ID)]);
    return submit({
      confirm: { title: 'Save Media', message: 'Are you sure you want to save the media settings?' },
      send: () => alertService.updateMedia({ IDS, MEDIA: JSON.stringify(MEDIA) }),
      saved: () => alert.set({ MEDIA }, { commit: true }),
      done: 'The changes were saved successfully.',
    });
  }
}
