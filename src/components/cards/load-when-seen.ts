import { changes } from '../../data/changes';
import { onceOnline } from '../../data/connection';
import { sameWords } from '../../data/request/failure-message';
import type { AnyReply, Operation } from '../../data/request/operation';
import type { Outcome } from '../../data/request/outcome';
import type { RequestOptions } from '../../data/request/request';
import type { Component } from '../../foundation/component';
import { Deferred } from '../../foundation/deferred';

/** Whoever comes back from saving something may not take a failure for one of that, and save it once more. */
const outdated = sameWords('The figures could not be loaded again. They may lack what was saved last.');

/** A service's method that shows something. */
export interface Ask<Asked, Reply = AnyReply> {
  (asked: Asked, options: RequestOptions): Promise<Outcome<Reply>>;
  readonly operation: Operation;
}

interface Loading<Asked, Reply> {
  /** What is asked for; null while something is missing. */
  readonly asked: () => Asked | null;
  readonly ask: Ask<Asked, Reply>;
  /** Shows the answer; null once something else is asked for, so that nobody takes one for the other. */
  readonly take: (reply: Reply | null) => unknown;
}

/**
 * Loads what a card shows whenever it comes into view, when something else is asked for, when it was changed, and once
 * there is a connection again that was missing; several reasons at a time are one. Of several answers the last one
 * counts. Answers how a person loads it once more: only they hear that there is no connection.
 */
export function loadWhenSeen<Asked, Reply>(card: Component, loading: Loading<Asked, Reply>): () => void {
  const soon = card.keep(new Deferred());
  let latest: symbol | null = null;
  let isWanted = false;
  let hasCome = false;
  let waitNoMore = () => {};
  card.keep(() => waitNoMore());
  const load = async () => {
    const told = hasCome && !isWanted && outdated;
    const options = { mask: false, showNoConnectionPopup: isWanted, ...told };
    const asked = loading.asked();
    const mine = (latest = Symbol());
    isWanted = false;
    waitNoMore();
    if (!asked || !card.isShown) return;
    const { success, data } = await loading.ask(asked, options);
    if (latest !== mine || card.isEnded) return;
    hasCome ||= success;
    if (success) loading.take(data as Reply);
    else waitNoMore = onceOnline(begin);
  };
  const begin = () => soon.run(load);
  card.onSeen((isNew) => isNew && begin());
  card.keep(changes.follow(() => loading.ask.operation, begin));
  card.follow(loading.asked, () => {
    hasCome = false;
    loading.take(null);
    begin();
  });
  return () => {
    isWanted = true;
    begin();
  };
}
