import type { Component } from '../../foundation/component';
import { define } from '../../foundation/component';
import { NavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';

/** A tab that begins anew with the first page for whoever is signed in. */
export abstract class UserTab extends define(NavContainer, { type: 'user_tab' }) {
  protected abstract firstPage(): Promise<Component>;

  protected override ready() {
    super.ready();
    this.follow(
      () => user.person,
      () => void this.#refill(),
    );
  }

  async #refill() {
    const { person } = user;
    const page = await this.firstPage();
    if (this.isEnded || person !== user.person) return page.end();
    for (const each of this.pages) each.end();
    this.insert(page);
  }
}
