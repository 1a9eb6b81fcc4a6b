/** Safari empties all fields that it may not fill in by itself, just after the page has come back from its memory. */
export function refillFields() {
  addEventListener('pagehide', () => {
    // Whoever sits there now isn't to see a password again.
    const fields = document.querySelectorAll<HTMLInputElement>('input:not([type="password"])');
    const texts = [...fields].map((field) => [field, field.value] as const);
    const refill = () => {
      for (const [field, text] of texts) field.value ||= text;
    };
    addEventListener('pageshow', () => setTimeout(refill, 100), { once: true });
  });
}
