/*
 * Plays the plugins that need little code: scanner, camera, calendar, position and tracker. Each
 * factory keeps the shared `answers` or the `note` function it is given and looks at the answer at
 * the moment of a call, so a change takes effect with the next one. Results go to callbacks, as
 * with the real plugins; only the camera works asynchronously, as it draws a picture and stores it
 * first.
 */
import type { CalendarPlugin, CameraPlugin, ScannerPlugin, TrackerPlugin } from '../native/shell-page';
import type { Answers } from './answers';
import type { Disk } from './disk';
import { dataDirectory } from './file-plugin';

/** Notes what the device was asked to do where nothing else shows it. */
export type Note = (what: string, ...details: readonly unknown[]) => void;

export const scannerPlugin = (answers: Answers): ScannerPlugin => ({
  scan(answer, fail) {
    if (answers.scanner === 'refuse') fail('Access to the camera has been prohibited');
    else if (answers.scanner === 'cancel') answer({ text: '', cancelled: 1 });
    else answer({ text: answers.code, cancelled: 0 });
  },
});

function drawPicture() {
  const canvas = new OffscreenCanvas(640, 480);
  const pen = canvas.getContext('2d')!;
  const light = pen.createLinearGradient(0, 0, 640, 480);
  light.addColorStop(0, 'steelblue');
  light.addColorStop(1, 'khaki');
  pen.fillStyle = light;
  pen.fillRect(0, 0, 640, 480);
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.5 });
}

/**
 * Answers without an entry here are not failures, so the lookup gives undefined and `getPicture`
 * goes on.
 */
const cameraFailures: Partial<Record<Answers['camera'], string>> = {
  cancel: 'No Image Selected',
  refuse: 'Illegal access',
  unavailable: 'No camera available',
};

const gallery = 0;

export const cameraPlugin = (answers: Answers, disk: Disk): CameraPlugin => ({
  getPicture(answer, fail, { sourceType }) {
    const failure = cameraFailures[answers.camera];
    if (failure) return fail(failure);
    // As Android where the camera is switched off.
    if (answers.camera === 'silent') return;
    const address = `${dataDirectory}${Date.now()}.jpg`;
    // Android calls whatever comes from its gallery the same.
    const name = sourceType === gallery ? 'content' : address.split('/').at(-1)!;
    // The address is handed over only once the file is on the disk, so it can be read at once. A
    // failure in drawing or writing reaches `fail`.
    void drawPicture()
      .then((picture) => disk.write(address, new File([picture], name, { type: picture.type })))
      .then(() => answer(address), fail);
  },
});

const calendars = [
  { id: '1', name: 'Work', type: 'com.android.exchange', account: 'sam.field@torvek.example' },
  { id: '2', name: 'Holidays', type: 'LOCAL', account: 'local' },
];

export const calendarPlugin = (answers: Answers, note: Note): CalendarPlugin => ({
  list: (answer, fail) =>
    answers.calendar === 'refuse' ? fail('Access to the calendar was denied') : answer(calendars),
  createEvent(event, answer) {
    note('event', event);
    // The id follows from the start alone: a start of 5 gives "event-5".
    answer(`event-${event.start}`);
  },
});

/**
 * Codes of the web's GeolocationPositionError. None is 0, so testing the code for truth is enough
 * to tell failure from success.
 */
const positionFailures: Partial<Record<Answers['position'], number>> = { refuse: 1, unavailable: 2 };
const coords = { latitude: 41.8781, longitude: -87.6298 };

export const geolocation = (answers: Answers) =>
  ({
    getCurrentPosition(answer, fail) {
      const code = positionFailures[answers.position];
      if (code) fail?.({ code, message: 'No position' } as GeolocationPositionError);
      else answer({ coords } as GeolocationPosition);
    },
  }) as Geolocation;

export const trackerPlugin = (note: Note): TrackerPlugin => ({
  startTrackerWithId: (property) => note('tracker', property),
  trackView: (page) => note('view', page),
  addTransaction: (...sale) => note('sale', ...sale),
  addTransactionItem: (...item) => note('sale item', ...item),
});
