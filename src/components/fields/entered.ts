import type { Component } from '../../foundation/component';
import { areEqual } from '../../foundation/values';

/**
 * Answers whether somebody has changed what `read` tells of a page that is filled in without a form. It counts from
 * their first touch: what stood there before, the page has filled in itself.
 */
export function enteredIn(page: Component, read: () => unknown): () => boolean {
  let begun: { readonly value: unknown } | null = null;
  for (const event of ['pointerdown', 'focusin'] as const)
    page.listen(page.el, event, () => (begun ??= { value: read() }), { capture: true });
  return () => !!begun && !areEqual(begun.value, read());
}
