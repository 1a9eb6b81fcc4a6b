import { type Component, create, define, element, Panel } from '../../foundation/component';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { goBack, NavContainer } from '../../components/navigation';
import { askBeside, mayReset } from '../../components/navigation/unsaved';
import { pages } from '../../components/pages';
import './sign-in-pages.css';

/** The sign-in page and those that it leads to, on top of each other. */
class SignInPages extends define(NavContainer, { type: 'sign_in_pages' }) {}

/** Holds them on tablets, above the page that is open. */
class SignInPanel extends define(Panel, {
  type: 'sign_in_panel',
  settings: { title: 'Sign In', edge: 'right', layout: 'fit', destroyOnHide: true },
  eConfig: { pages: element(SignInPages) },
}) {
  protected override ready() {
    super.ready();
    askBeside(this);
  }

  protected override stepBack() {
    void leaveSignInPage();
  }
}

let current: SignInPages | null = null;

const openPages = () => (current?.isEnded ? null : current);

/** Whether the sign-in page, or one that it leads to, is open. */
export const isSigningIn = () => !!openPages();

/** Whether a page of this kind is seen. */
export function isOpen(kind: abstract new () => Component) {
  const page = openPages()?.activeItem;
  return page instanceof kind && page.isStaying;
}

/** Leaves what was opened above a page of this kind, unless somebody would lose what they have typed; false without one. */
export async function returnToSignInPage(kind: abstract new () => Component) {
  const open = openPages();
  const to = open?.pages.find((page) => page instanceof kind);
  if (!to) return false;
  // Whoever registers may have looked up their branch, which covers these pages.
  if (!open!.isStaying) await pages.uncover();
  if (await mayReset([open!])) await goBack({ container: open!, to, destroy: true, skipNested: true });
  return true;
}

interface Place {
  readonly animation?: 'left' | 'down';
  /** Needs the whole screen, also on tablets. */
  readonly isWide?: boolean;
}

/** Shows a page on top of those that are open, or as the first one. */
export async function showSignInPage(page: Component, { animation, isWide = false }: Place = {}) {
  const open = openPages();
  const panel = open?.up(SignInPanel);
  if (open && !(panel && isWide)) {
    router.leavePlace();
    await open.addItem(page, { animation: 'left' });
    return;
  }
  if (screen.isPhone || isWide) {
    const inside = (current = create(SignInPages));
    for (const each of open?.pages ?? [page]) inside.insert(each);
    const covered = pages.cover(inside, animation);
    if (panel) {
      // Those before are steps on the way back here, too.
      router.followView();
      router.leavePlace();
      void inside.addItem(page);
      panel.hide();
    }
    await covered;
  } else {
    const made = create(SignInPanel);
    const inside = (current = made.getPages()!);
    inside.insert(page);
    // What is still sliding out takes no further page.
    made.on('hide', () => {
      if (current === inside) current = null;
    });
    made.show();
  }
}

/** One page back, and from the first one to whatever was open before. */
export async function leaveSignInPage() {
  const open = openPages();
  const panel = open?.up(SignInPanel);
  if (open?.canGoBack) await open.goBack();
  else if (panel) panel.hide();
  else if (open) {
    current = null;
    await pages.goBackToTabs();
  }
}
