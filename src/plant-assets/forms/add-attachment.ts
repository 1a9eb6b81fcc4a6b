import { FileButton, nameByTime } from '../../components/attachments/file-button';
import { Actions } from '../../components/panels/actions-menu';
import { notice } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import { signIn, user } from '../../data/session/current';
import type { PictureSource } from '../../device/abilities';
import { device } from '../../device/device';
import { DeviceError } from '../../device/device-error';
import { create, define } from '../../foundation/component';
import { ask, type IconName } from '../../foundation/controls';
import { openSites } from '../open-sites';
import { QEL } from '../qel';
import type { PlantRecord } from '../records/fields';

type Origin = PictureSource | 'files';
const isIos = () => device.info.platform === 'iOS';

/** Asks from where a picture comes; null when the person gives up. */
function askForOrigin() {
  const origins: (readonly [Origin, string, IconName])[] = [
    ['camera', 'Camera', 'camera'],
    ['library', isIos() ? 'Photo Library' : 'Gallery', 'image'],
    ...(isIos() ? [['album', 'Saved Photo Album', 'book'] as const] : []),
    ['files', 'Files', 'file-alt'],
  ];
  return ask<Origin>({
    title: 'Add Attachment From',
    body: (answer) => {
      const actions = origins.map(([origin, text, icon]) => ({ text, icon, handler: () => answer(origin) }));
      return create(Actions, { actions });
    },
    answers: [{ text: 'Cancel', value: null as never }],
  });
}

const wantedHere = () => ({ page: location.hash.slice(1), person: user.userId });

function tellFailure(source: PictureSource, error: unknown) {
  const reason = error instanceof DeviceError ? error.reason : 'failed';
  if (reason === 'cancelled' || (reason === 'refused' && source !== 'camera')) return;
  const isMissing = reason === 'unavailable' && source === 'camera';
  const message = isMissing ? 'There is no camera available' : 'There was a problem saving the attachment';
  void notice.alert({ title: 'Error', message });
}

/** Not every browser takes what an iPhone's camera has made. */
function canBeShown(file: Blob) {
  const image = new Image();
  const address = URL.createObjectURL(file);
  return new Promise<boolean>((answer) => {
    image.onload = () => answer(true);
    image.onerror = () => answer(false);
    image.src = address;
  }).finally(() => URL.revokeObjectURL(address));
}

/** Attaches a picture to a record, from a device's camera too; or gives it the one by which people know it. */
export class AddAttachment extends define(FileButton, {
  type: 'qel_form_attachment',
  settings: { accept: 'image/*', record: null as PlantRecord | null, isPicture: false },
}) {
  protected override ready() {
    super.ready();
    // A browser asks whoever closes the page before the file has arrived.
    this.on('file_chosen', (_button, file) => signIn.stayFor(this.#attach(file)));
    this.onFirstSeen(() => {
      // The system may have ended the application while its camera was open.
      const missed = device.camera?.takeMissed(wantedHere());
      if (missed) void this.#attachFrom('camera', async () => missed);
    });
  }

  protected override async choose() {
    const { camera } = device;
    const origin = device.isNative ? await askForOrigin() : 'files';
    if (!origin || this.isEnded) return;
    if (origin === 'files') super.choose();
    else if (camera) {
      // Its site stays open also for a picture that comes after people have left that.
      await openSites.during(this.getRecord()!.within!, () =>
        this.#attachFrom(origin, () => camera.getPicture(origin, wantedHere())),
      );
    }
  }

  async #attachFrom(source: PictureSource, getPicture: () => Promise<string>) {
    let isWanted = true;
    // Where the device's camera is switched off, Android never answers: who goes back doesn't wait any longer.
    const stopWaiting = holdMask(undefined, () => (isWanted = false));
    let uncover = stopWaiting;
    try {
      const { file } = await device.files!.read(await getPicture());
      if (isWanted) uncover = holdMask();
      stopWaiting();
      // A slow device hands it over late: whoever has gone on meanwhile counts on it, and is told if it is lost.
      isWanted = true;
      await this.#attach(file, nameByTime(file));
    } catch (error) {
      if (isWanted) tellFailure(source, error);
    } finally {
      uncover();
    }
  }

  async #attach(file: File, name?: string) {
    const owner = this.getRecord();
    if (!owner) return;
    if (!this.getIsPicture()) await QEL.createAttachment({ owner, file, name });
    else if (await canBeShown(file)) await QEL.changePicture(owner, file, name);
    // The picture before it would be gone.
    else void notice.alert({ title: 'Error', message: `${file.name} can't be shown as a picture.` });
  }
}
