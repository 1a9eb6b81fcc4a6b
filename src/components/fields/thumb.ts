/** A finger scrolls the page also from a slider: by the time the browser finds that out, it has moved the thumb. */
export function stayWhenScrolled<Value>(
  thumb: HTMLInputElement,
  read: () => Value,
  write: (value: Value) => void,
) {
  let takeBack = () => {};
  thumb.onpointerdown = () => {
    const [shown, value] = [thumb.value, read()];
    takeBack = () => {
      thumb.value = shown;
      write(value);
    };
  };
  thumb.onpointercancel = () => takeBack();
}
