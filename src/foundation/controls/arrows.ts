const steps: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 };

/** Moves the keyboard along a row of tabs; Enter then opens the one that has it. */
export function moveAlongTabs(event: KeyboardEvent) {
  const tabs = [...(event.currentTarget as Element).querySelectorAll<HTMLElement>('[role=tab]')];
  const at = tabs.indexOf(document.activeElement as HTMLElement);
  const step = steps[event.key];
  const next = event.key === 'Home' ? 0 : event.key === 'End' ? -1 : step && (at + step) % tabs.length;
  if (next === undefined || at < 0) return;
  event.preventDefault();
  tabs.at(next)!.focus();
}
