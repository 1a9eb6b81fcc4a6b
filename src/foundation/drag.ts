export interface Drag {
  /** The axis along which movements are followed; one along the other axis scrolls the page. */
  readonly axis: 'x' | 'y';
  /** A movement begins; false leaves it to others. */
  begin(event: PointerEvent, by: number): boolean;
  move(by: number): void;
  /** The finger has left, or something took the movement away; `speed` is in pixels a millisecond. */
  end(by: number, speed: number): void;
}

/** A shorter movement, in pixels, is a tap. */
const slop = 10;
/** A finger that rests this long before it leaves has no speed. */
const rest = 100;

/** A movement isn't a tap on what it ends over. */
function refuseClick() {
  const refuse = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  addEventListener('click', refuse, { capture: true, once: true });
  setTimeout(() => removeEventListener('click', refuse, { capture: true }));
}

/** Follows what a finger or mouse moves inside an element; answers how to stop. */
export function followDrags(el: HTMLElement, drag: Drag): () => void {
  let pressed: PointerEvent | null = null;
  let isDragged = false;
  let last = { by: 0, speed: 0, time: 0 };

  function press(event: PointerEvent) {
    // Another finger comes while the first one still moves: that ends once it leaves.
    if (pressed && isDragged && !event.isPrimary) return;
    pressed = event.isPrimary && event.button === 0 ? event : null;
    isDragged = false;
    last = { by: 0, speed: 0, time: event.timeStamp };
  }

  function begin(by: number, across: number) {
    if (Math.max(Math.abs(by), Math.abs(across)) < slop) return;
    isDragged = Math.abs(by) > Math.abs(across) && drag.begin(pressed!, by);
    if (isDragged) {
      el.setPointerCapture(pressed!.pointerId);
      el.dispatchEvent(new Event('dragged'));
    } else pressed = null;
  }

  function move(event: PointerEvent) {
    if (event.pointerId !== pressed?.pointerId) return;
    const [x, y] = [event.clientX - pressed.clientX, event.clientY - pressed.clientY];
    const by = drag.axis === 'x' ? x : y;
    if (!isDragged) begin(by, drag.axis === 'x' ? y : x);
    if (!isDragged) return;
    const time = Math.max(1, event.timeStamp - last.time);
    last = { by, speed: (by - last.by) / time, time: event.timeStamp };
    drag.move(by);
  }

  function leave(event: PointerEvent) {
    if (event.pointerId !== pressed?.pointerId) return;
    pressed = null;
    if (!isDragged) return;
    refuseClick();
    const isThrown = event.type === 'pointerup' && event.timeStamp - last.time < rest;
    drag.end(last.by, isThrown ? last.speed : 0);
  }

  const stopping = new AbortController();
  const { signal } = stopping;
  el.addEventListener('pointerdown', press, { signal });
  el.addEventListener('pointermove', move, { signal });
  el.addEventListener('pointerup', leave, { signal });
  el.addEventListener('pointercancel', leave, { signal });
  return () => stopping.abort();
}
