import { Container, create, define, Display, element, html } from '../../foundation/component';
import { ask, icon } from '../../foundation/controls';
import { whenIdle } from '../../foundation/idle';
import { typedField } from '../../foundation/keyboard';
import { Checkbox } from '../../components/fields';
import { goToLocationChoice } from '../../components/links';
import { signIn, user } from '../../data/session/current';
import './location-rollup.css';

/** How long the location stays in view. */
const duration = 1800;

/** The location inside a ring that closes. Fires "closed" then. */
class Ring extends define(Display, {
  type: 'location_ring',
  events: {} as { closed: [] },
}) {
  #isClosing = false;

  protected override ready() {
    super.ready();
    this.onSeen(() => this.#close());
  }

  #close() {
    if (this.#isClosing) return;
    this.#isClosing = true;
    // Halves that turn cost the page nothing while Home is being built; a line that grows is drawn anew each time.
    const [, left] = [...this.el.querySelectorAll('.half > i')].map((half, index) =>
      half.animate(
        { transform: ['none', 'rotate(180deg)'] },
        { duration: duration / 2, delay: (index * duration) / 2, fill: 'forwards' },
      ),
    );
    left!.onfinish = () => this.fire('closed');
  }

  override template() {
    const location = user.currentRollup;
    return html`<span class="half"><i></i></span><span class="half"><i></i></span>
      ${icon('building')}
      <span class="figure">${location?.id}</span>
      <span>${location?.name}</span>`;
  }
}

class LocationRollup extends define(Container, {
  type: 'location_rollup_message_box',
  eConfig: { ring: element(Ring), chkDoNotShow: element(Checkbox, { label: 'Do Not Show' }) },
}) {
  protected override ready() {
    super.ready();
    this.getChkDoNotShow()!.on('value_changed', (_box, isHidden) =>
      signIn.setUserSettings({ locationPopup: !isHidden }),
    );
  }
}

/** Tells staff who have signed in for which location they act, and goes by itself. Their figures come first. */
export async function showLocationRollup(person: typeof user.person) {
  await whenIdle();
  // Whoever types by then would go on typing into the message: of 12 pieces one was left.
  if (user.person !== person || typedField()) return;
  const end = new AbortController();
  const body = create(LocationRollup);
  body.getRing()!.on('closed', () => end.abort());
  const isWanted = await ask({
    title: 'Location',
    body: () => body,
    isStacked: true,
    answers: [
      { text: 'Close', value: false },
      { text: 'Change Location', value: true, kind: 'steel' },
    ],
    signal: end.signal,
  });
  if (isWanted) await goToLocationChoice({}, { force: true });
}
