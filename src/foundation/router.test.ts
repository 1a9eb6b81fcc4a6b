import { describe, expect, test } from 'vitest';
import type { Component } from './component';
import { bringFeaturesBy } from './features';
import { onBindingError } from './reactive';
import { link, route, Router, type HashPlace, type RouterView } from './router';

/** Pages that are only known by their hash, in a view that shows one of them. */
class View implements RouterView {
  isHeld = false;
  failures = 0;
  pages: Component[] = [];

  /**
   * The hashes are given from the bottom to the top, so the last one is what is seen.
   */
  constructor(...hashes: string[]) {
    for (const hash of hashes) this.open(hash);
  }

  /**
   * The cast hides that such a page knows only its hash and how to end. Whatever else the router
   * reads of it, such as `isEnded`, is undefined until a test assigns it.
   */
  open(hash: string) {
    this.pages.push({ getRoute: () => hash, end() {} } as Component);
  }
  get visiblePage() {
    return this.pages.at(-1) ?? null;
  }
  get visibleRoute() {
    return this.visiblePage?.getRoute() ?? null;
  }
  /**
   * The router's questions are fields rather than methods, so that a single test can put its own
   * answer in their place.
   */
  holdsBack = () => this.isHeld;
  showAwaited = () => () => {};
  addItemToTab: RouterView['addItemToTab'] = async (page) => void this.pages.push(page);
  openingFailed = () => void this.failures++;
  missedPage = async (hash: string) => ({ getRoute: () => `${hash} missed`, end() {} }) as Component;
  refused: string[] = [];
  openingRefused = (hash: string) => void this.refused.push(hash);
  /**
   * The page itself comes before its hash: two pages in the stack may share one, and a search by
   * hash alone would find the lower of them.
   */
  findPage(hash: string, page?: Component) {
    return (
      this.pages.find((each) => each === page) ?? this.pages.find((each) => each.getRoute() === hash) ?? null
    );
  }
  /**
   * Cuts off everything above the page. It has to be in the stack: for another one `indexOf` gives
   * -1, the length becomes 0 and the view is empty.
   */
  showPage = async (page: Component) => void (this.pages.length = this.pages.indexOf(page) + 1);
}

/**
 * The history is an array and `entry` an index into it. The router reaches both only through
 * `place`, while the test moves them with `step` and `typed`, which tell the router as a browser
 * would.
 */
function setUp(start = '') {
  const history = [start];
  let entry = 0;
  let changed: Parameters<HashPlace['listen']>[0] = () => {};
  /** Presses the browser's own buttons. */
  const step = (by: number) => {
    // The listener hears which entry was left, and the router compares it with the current one to
    // tell back from forward. So `entry` has to move before the call.
    const left = entry;
    // A step beyond either end does nothing and tells nobody.
    if (!(entry + by in history)) return;
    entry += by;
    changed(left);
  };
  // A new entry drops all that lay ahead: at entry 1 of four, writing makes entry 2 and removes
  // the old 2 and 3. Replacing changes one element and keeps what is ahead.
  const write = (hash: string, replace = false) => {
    if (!replace) entry++;
    history.splice(entry, replace ? 1 : Infinity, hash);
  };
  const read = () => history[entry]!;
  const place: HashPlace = {
    get entry() {
      return entry;
    },
    get isFirst() {
      return !entry;
    },
    read,
    write,
    // Moves without telling the listener, as the router itself asks for it. `goOn` does tell it,
    // so one step of the person can lead to the next.
    goTo: (next) => void (entry = next),
    goOn: step,
    belongTo: () => false,
    listen: (listener) => void (changed = listener),
  };
  // The entry exists before the router hears of it, and null says that no entry of the history was
  // returned to.
  const typed = (hash: string) => {
    write(hash);
    changed(null);
  };
  const router = new Router(place);
  const opened: unknown[] = [];
  return { router, opened, history, typed, step, read };
}

describe('a link', () => {
  const toLines = link('orders/:id/lines/:lineNo?/:part?', {} as { name?: string; open?: boolean });
  const read = (hash: string) => toLines.address.match(hash);

  test.each([
    [{ id: '12' }, 'orders/12/lines', { id: '12' }],
    [
      { id: "O'Neill & Söhne / 50%", lineNo: 7, name: 'a~b=c&d?', open: true },
      /^orders\/[^/]+\/lines\/7\?[\w%=&]+$/,
      { id: "O'Neill & Söhne / 50%", lineNo: '7', name: 'a~b=c&d?', open: 'true' },
    ],
  ])('for %o is read back as texts, whatever it holds', (params, hash, texts) => {
    // Numbers and booleans come back as texts: `lineNo: 7` is read as '7' and `open: true` as
    // 'true'. The slash within the id has to be encoded, or it would begin another segment.
    expect(toLines.hash(params)).toMatch(hash);
    expect(read(toLines.hash(params))).toEqual(texts);
  });

  test('leads nowhere when it is broken, and throws where a value is missing', () => {
    for (const hash of [
      'orders',
      'orders//lines',
      'orders/1/lines/2/3/4',
      'my/orders/1/lines',
      'orders/%/lines',
    ])
      expect(read(hash)).toBeNull();
    expect(read('orders/1/lines?')).toEqual({ id: '1' });
    // The later of two equal names wins, and a percent sign that can't be decoded stays as it
    // stands. In a segment, as in 'orders/%/lines' above, it breaks the whole link.
    expect(read('orders/1/lines?name=a&name=%zz')).toEqual({ id: '1', name: '%zz' });
    expect(read("orders/1/lines?name=O'Neill 6205-2RS/C3")).toEqual({ id: '1', name: "O'Neill 6205-2RS/C3" });
    // The error is thrown at the call and is no rejected promise, since the hash is matched
    // against its own pattern before the router is asked. In the second case `part` would slip
    // into the place of the missing `lineNo`.
    expect(() => toLines({ id: '' })).toThrow('lacks a value');
    expect(() => toLines({ id: '1', part: 'b' })).toThrow('lacks a value');
  });

  test('keeps lists lists, also with one value', () => {
    // The list in the example is what tells lists from single texts when reading; the type alone
    // is gone at run time.
    const toList = link('orders/list', { states: [] } as { states?: readonly string[] });
    expect(toList.address.match(toList.hash({ states: ['a', 'b'] }))).toEqual({ states: ['a', 'b'] });
    expect(toList.address.match('orders/list?states=a')).toEqual({ states: ['a'] });
    expect(toList.address.match('orders/list')).toEqual({});
  });

  test('needs a route', async () => {
    const { router } = setUp();
    router.expect(toLines.address);
    await expect(router.redirectTo('orders/1/lines')).rejects.toThrow('No route opens the link');
  });
});

describe('opening', () => {
  test('the hash of the start, redirects and typed ones; a broken link opens nothing', async () => {
    const { router, opened, history, typed } = setUp('more');
    router.add(
      route('', { open: () => opened.push('home') }),
      route('more', { open: () => opened.push('more') }),
    );
    await router.start();
    expect(await router.redirectTo('nowhere')).toBe(false);
    await router.redirectTo('');
    // Without a view the router compares with its own hash, so this second call opens nothing. The
    // forced one after it opens the page again but adds no entry, as the hash stays the same.
    await router.redirectTo('');
    await router.redirectTo('', { force: true });
    typed('more');
    await expect.poll(() => opened).toEqual(['more', 'home', 'home', 'more']);
    expect(history).toEqual(['more', 'nowhere', '', 'more']);
  });

  test('the hash of the start waits, unless the person has gone elsewhere', async () => {
    for (const goes of [null, 'by a button', 'by a link']) {
      const { router, opened, history, typed } = setUp('more');
      router.add(
        route('cart', { open: () => opened.push('cart') }),
        route('more', { open: () => opened.push('more') }),
      );
      let restored = () => {};
      const started = router.start(new Promise<void>((done) => (restored = done)));
      router.view = new View('');
      router.followView();
      expect(history.at(-1)).toBe('more');
      // Whatever opens by itself waits for it.
      expect(router.opened).toBeInstanceOf(Promise);
      // A redirect opens at once and ends the start, so nothing follows when the wait is over. A
      // typed address only replaces the hash that is waiting, which is why `opened` is still empty
      // below.
      if (goes === 'by a button') await router.redirectTo('cart');
      if (goes === 'by a link') typed('cart');
      expect(opened).toEqual(goes === 'by a button' ? ['cart'] : []);
      restored();
      await started;
      expect(opened).toEqual([goes ? 'cart' : 'more']);
      expect(router.opened).toBeNull();
    }
  });

  test('whatever opens by itself waits for all pages that are opened one after the other', async () => {
    const { router } = setUp('both');
    const view = (router.view = new View('home'));
    const seen: (string | null)[] = [];
    // As a list does whose rows have come before it stands there.
    const openByItself = (): unknown =>
      router.opened ? router.opened.then(openByItself) : seen.push(view.visibleRoute);
    const openBoth = async () => (await router.redirectTo('list')) && router.redirectTo('page');
    router.add(
      route('both', { open: () => router.hold(openBoth()) }),
      route('list', { open: () => (view.open('list'), void setTimeout(openByItself)) }),
      route('page', { open: () => view.open('page') }),
    );
    for (const open of [() => router.start(), () => router.redirectTo('both')]) {
      const opened = open();
      openByItself();
      await opened;
      await expect.poll(() => seen).toEqual(['page', 'page']);
      seen.length = 0;
      expect(router.opened).toBeNull();
    }
  });

  test('what opens no page gives the address back, and a failure is told', async () => {
    const { router, read } = setUp('home');
    const view = (router.view = new View('home'));
    onBindingError(() => {});
    router.add(
      route('menu', { open: () => {} }),
      route('lost', { open: () => Promise.reject(new Error('No connection')) }),
      route('unasked', { before: () => Promise.reject(new Error('No connection')), open: () => {} }),
      route('refused', { before: () => false, open: () => {} }),
    );
    await router.start();
    for (const hash of ['menu', 'nowhere', 'lost', 'unasked', 'refused']) {
      await router.redirectTo(hash);
      expect(read()).toBe('home');
    }
    // The two failures are 'lost', which broke while opening, and 'unasked', which broke in the
    // step before. An answer of false is no failure and is told separately.
    expect([view.failures, view.refused]).toEqual([2, ['refused']]);
  });

  test('what did not come at the start stands there until it does; later the person stays where they are', async () => {
    const { router } = setUp('order');
    const view = (router.view = new View('home'));
    router.add(route('order', { page: () => undefined }), route('other', { page: () => 'order' }));
    await router.start();
    expect(view.visibleRoute).toBe('order missed');
    // 'other' names 'order', which again has no page. This time the application isn't beginning
    // with it, so no page stands in and the two pages remain.
    await router.redirectTo('other');
    expect(view.pages).toHaveLength(2);
  });

  test('is opened for whoever asks again while the page that stands in for it is still coming', async () => {
    const { router } = setUp('order');
    const view = (router.view = new View('home'));
    const found: Component[] = [];
    router.add(route('order', { page: () => found[0] }));
    const show = view.addItemToTab;
    // The page is shown, but the promise never settles, so the first opening stays pending. A
    // second request for the same hash would normally share that promise and wait for ever; it is
    // opened anew only because the pending one is marked as missed.
    view.addItemToTab = (page) => (void show(page), new Promise(() => {}));
    void router.start();
    await expect.poll(() => view.visibleRoute).toBe('order missed');
    found.push({ getRoute: () => 'order', end() {} } as Component);
    void router.redirectTo('order', { force: true, replace: true });
    await expect.poll(() => view.visibleRoute).toBe('order');
  });

  test('what a feature brings, which is asked for again after it could not be had', async () => {
    const { router, opened } = setUp();
    const view = (router.view = new View(''));
    const stop = onBindingError(() => {});
    await router.start();
    bringFeaturesBy(() => Promise.reject(new Error('No connection')));
    expect(await router.redirectTo('late')).toBe(false);
    expect(view.failures).toBe(1);
    bringFeaturesBy(async () => router.add(route('late', { open: () => opened.push('late') })));
    expect(await router.redirectTo('late')).toBe(true);
    expect(opened).toEqual(['late']);
    // The loader is set without naming a router, so it outlasts this one and has to be replaced
    // for the tests that follow.
    bringFeaturesBy(async () => {});
    stop();
  });

  test('once for a double tap, under its own hash until the person goes elsewhere', async () => {
    const { router, opened, history } = setUp('home');
    const view = new View('home');
    let answer = () => {};
    const slow = (hash: string) =>
      route(hash, { open: () => (opened.push(hash), new Promise<void>((done) => (answer = done))) });
    router.add(slow('login'), slow('orders'));
    await router.start();
    router.view = view;
    // The second call finds the same hash pending and gets its promise, even though it is forced.
    // Both settle with true while the route is opened once.
    const taps = [1, 2].map(() => router.redirectTo('login', { force: true }));
    await expect.poll(() => opened).toEqual(['login']);
    // Something has changed on a page that isn't seen.
    router.followView();
    expect(history.at(-1)).toBe('login');
    answer();
    expect([await Promise.all(taps), history.at(-1), opened]).toEqual([[true, true], 'home', ['login']]);

    // The view changes in the same turn, before the route's `open` is reached. Following the view
    // then drops what is pending, the promise settles with false, and 'orders' never gets into
    // `opened`.
    const later = router.redirectTo('orders');
    view.open('more');
    router.followView();
    expect([await later, history.at(-1), opened]).toEqual([false, 'more', ['login']]);
  });

  test('shows the page of the last link, whichever comes first, and goes on to the hash that a page names', async () => {
    const { router, opened, history } = setUp('home');
    const pageOf = (name: string) =>
      ({ getRoute: () => name, end: () => opened.push(`${name} ended`) }) as unknown as Component;
    let answer = (_page: Component) => {};
    router.add(
      route('slow', {
        page: () => (opened.push('slow asked'), new Promise<Component>((done) => (answer = done))),
      }),
      route('found', { page: () => pageOf('found') }),
      route('search', { page: () => 'found' }),
    );
    const view = (router.view = new View('home'));
    await router.start();
    const slow = router.redirectTo('slow');
    await expect.poll(() => opened).toEqual(['slow asked']);
    await router.redirectTo('search');
    // The page arrives after its opening was given up. Nobody will show it, so the router has to
    // end it, or whatever it holds would stay alive.
    answer(pageOf('slow'));
    await slow;
    expect(opened).toEqual(['slow asked', 'slow ended']);
    // 'search' had an entry of its own, which 'found' has taken over. 'slow' keeps its entry
    // although it never opened.
    expect([view.visiblePage!.getRoute(), history]).toEqual(['found', ['home', 'slow', 'found']]);
  });

  test.each([
    [
      'is put on the screen',
      async (router: Router, show: () => void) => {
        router.leavePlace();
        show();
        router.followView();
      },
    ],
    [
      'opens without a route',
      (router: Router, show: () => void) => router.open({ isShown: true } as Component, () => show),
    ],
  ])('gives way to what %s while a page is awaited', async (_, open) => {
    const { router, read } = setUp('home');
    const view = (router.view = new View('home'));
    let answer: ((page: Component) => void) | undefined;
    router.add(route('slow', { page: () => new Promise<Component>((done) => (answer = done)) }));
    await router.start();
    const slow = router.redirectTo('slow');
    await expect.poll(() => answer).toBeDefined();
    await open(router, () => view.open(router.hash));
    answer!({ getRoute: () => 'slow', end() {} } as unknown as Component);
    await slow;
    expect([view.pages.map((each) => each.getRoute()), read()]).toEqual([['home', 'home'], 'home']);
  });

  test('waits for the step before, which may refuse, and a later one takes its place', async () => {
    const { router, opened } = setUp();
    const answers: Record<string, (answer: unknown) => void> = {};
    router.add(
      route('ask/:name', {
        before: ({ name }) => new Promise((answer) => (answers[name] = answer)),
        open: ({ name }) => opened.push(name),
      }),
      route('refused', { before: () => false, open: () => opened.push('!') }),
    );
    const slow = router.redirectTo('ask/slow');
    const quick = router.redirectTo('ask/quick');
    // Both steps have been asked by now, as a redirect runs up to its `before` without waiting. An
    // answer of undefined lets the page open; only false refuses.
    answers.quick!(undefined);
    expect(await quick).toBe(true);
    answers.slow!(undefined);
    expect(await slow).toBe(false);
    expect(await router.redirectTo('refused')).toBe(false);
    expect(opened).toEqual(['quick']);
  });

  test.each([
    ['gives up what is about to open', false, ['more'], 'more'],
    ['changes nothing while it is held back', true, ['more', 'checkout'], 'checkout'],
  ])('going back %s', async (_, isHeld, expected, hash) => {
    const { router, read, step } = setUp('more');
    const view = (router.view = new View());
    let answer = () => {};
    router.add(
      route('more', { open: () => view.open('more') }),
      route('checkout', {
        before: () => new Promise<void>((resolve) => (answer = resolve)),
        open: () => view.open('checkout'),
      }),
    );
    await router.start();
    view.isHeld = isHeld;
    const opening = router.redirectTo('checkout');
    step(-1);
    // When held back, the router puts the entry back to the one that was left and the opening goes
    // on, so it needs its answer to settle. Otherwise it has already settled with false.
    if (isHeld) answer();
    // What was given up ends for whoever tapped, also while nothing answers.
    expect(await opening).toBe(isHeld);
    answer();
    // Gives the late answer a full turn to open a page, which it must not do once it was given up.
    await new Promise((later) => setTimeout(later));
    expect([view.pages.map((each) => each.getRoute()), read(), router.hash]).toEqual([expected, hash, hash]);
  });
});

describe('the history', () => {
  /** Opens pages on top of each other, some of which share their hash, and goes back in the application. */
  async function walk(...ways: readonly string[]) {
    const { router, read, step } = setUp('home');
    const view = (router.view = new View('home'));
    router.add(route('page/:name', { open: ({ name }) => view.open(`page/${name}`) }));
    await router.start();
    for (const way of ways) {
      // Going back in the application only removes the page; `followView` below then finds the
      // entry of the one beneath it.
      if (way === 'back') view.pages.pop();
      else if (way === 'more') {
        router.leavePlace();
        view.open(read());
      } else await router.redirectTo(way);
      router.followView();
    }
    const shown = () => `${read()} ${view.pages.length}`;
    const press = async (by: number) => {
      // The page is compared and not its hash, since a step may lead to another page with the same
      // one.
      const before = view.visiblePage;
      step(by);
      await expect.poll(() => view.visiblePage).not.toBe(before);
      return shown();
    };
    return { press, shown };
  }

  test.each([
    [
      'page by page, also where pages share a hash',
      ['page/a', 'more', 'page/b'],
      ['page/a 3', 'page/a 2', 'home 1'],
    ],
    ['past what was left in the application', ['page/a', 'page/b', 'back', 'more', 'back'], ['home 1']],
  ])('leads back %s', async (_, ways, expected) => {
    const { press } = await walk(...ways);
    for (const each of expected) expect(await press(-1)).toBe(each);
  });

  test('leads back to what was seen when an address was typed, not to what was about to open', async () => {
    const { router, typed, step, read } = setUp('home');
    const view = (router.view = new View('home'));
    const asked: string[] = [];
    router.add(
      route('logout', { before: () => (asked.push('logout'), new Promise(() => {})), open: () => {} }),
      route('more', { open: () => view.open('more') }),
    );
    await router.start();
    router.followView();
    void router.redirectTo('logout');
    typed('more');
    await expect.poll(() => view.visibleRoute).toBe('more');
    await router.opened;
    // The entry's address is still 'logout', but the router has noted the home page for it. So the
    // step shows that page, corrects the address and doesn't ask to sign out again.
    step(-1);
    await expect.poll(() => view.visibleRoute).toBe('home');
    expect([asked, read()]).toEqual([['logout'], 'home']);
  });

  test('names what is seen where the history goes back to an address that never opened', async () => {
    const { router, typed, read } = setUp('home');
    router.add(
      route('slow', { page: () => new Promise<Component>(() => {}) }),
      route('home', { page: () => null }),
    );
    const view = (router.view = new View('home'));
    await router.start();
    typed('slow');
    typed('home');
    await router.opened;
    // One person signs out, and the next one signs in: each has a first page of their own.
    Object.assign(view.pages[0]!, { isEnded: true });
    // Entry 1 still has the address 'slow' but stands for the first page, which has ended. The
    // first round takes over entry 2. In the second, the page noted there hasn't ended, so while
    // it is in memory the router goes down to entry 1 and has to write 'home' over 'slow'.
    for (let people = 0; people < 2; people++) {
      view.pages = [];
      view.open('home');
      router.followView();
    }
    expect(read()).toBe('home');
  });

  test('passes what is refused after a reload', async () => {
    const { router, typed, step, read } = setUp('home');
    router.add(
      route('staff/:name', { before: () => false, open: () => {} }),
      route('home', { open: () => view.open('home') }),
    );
    // The router doesn't listen yet, so these only fill the history, as if left from before a
    // reload. One step back from 'more' then passes both refused entries, each asking for a
    // further step, until 'home' opens.
    typed('staff/a');
    typed('staff/b');
    typed('more');
    const view = (router.view = new View('more'));
    await router.start();
    step(-1);
    await expect.poll(() => view.visibleRoute).toBe('home');
    expect(read()).toBe('home');
  });

  test('stays with a page that refuses to be left, also after a reload', async () => {
    const { router, typed, step, read } = setUp('home');
    for (const hash of ['list', 'count']) typed(hash);
    const view = (router.view = new View());
    const asked: string[] = [];
    const page = () => (asked.push('list'), { end() {} } as Component);
    router.add(route('count', { open: () => view.open('count') }), route('list', { page }));
    await router.start();
    view.addItemToTab = async () => false;
    // The second round shows that the entry was restored. While the refusal is handled its address
    // becomes 'count', and without writing 'list' back the next step would not ask for that page
    // again.
    for (const _ of 'ab') {
      step(-1);
      await router.opened;
      await new Promise((later) => setTimeout(later));
      expect(read()).toBe('count');
    }
    expect(asked).toEqual(['list', 'list']);
  });

  test('leads from what is still opening after a reload to the page before, not to the one below', async () => {
    const { router, typed, step, read } = setUp('home');
    for (const hash of ['list', 'slow']) typed(hash);
    const view = (router.view = new View('home'));
    // Going back normally stops at giving up what is awaited. The page of the start is passed as a
    // forward step, so nothing is held back and the step reaches 'list'.
    view.holdsBack = (isForward = false) => !isForward && router.giveUp();
    router.add(
      route('list', { open: () => view.open('list') }),
      route('slow', { before: () => new Promise(() => {}), open: () => {} }),
    );
    const started = router.start();
    // The start waits once even without a promise to wait for. Without this turn the step would
    // come before 'slow' is pending.
    await new Promise((later) => setTimeout(later));
    step(-1);
    expect(await started).toBe(false);
    await expect.poll(() => view.visibleRoute).toBe('list');
    expect(read()).toBe('list');
  });

  test('leads back past a list whose first row is still opening by itself', async () => {
    const { router, read, step } = setUp('home');
    const view = (router.view = new View('home'));
    view.holdsBack = (isForward = false) => !isForward && router.giveUp();
    router.add(
      route('list', { open: () => view.open('list') }),
      route('row', { page: () => new Promise<Component>(() => {}) }),
    );
    await router.start();
    await router.redirectTo('list');
    // The redirect has to be called within the callback itself, since the mark for opening by
    // itself is gone as soon as that returns. The row replaces the address of the list instead of
    // adding an entry.
    const openRow = () => router.openInPlace(() => void router.redirectTo('row'));
    // A device's back button only asks whether it has given up what somebody wanted.
    openRow();
    expect(router.giveUp()).toBe(false);
    expect(read()).toBe('list');
    openRow();
    step(-1);
    await expect.poll(() => view.visibleRoute).toBe('home');
    expect(read()).toBe('home');
  });

  test('has one entry for a page and the one that takes its place', async () => {
    const { router, history } = setUp('home');
    const view = (router.view = new View('home'));
    await router.start();
    router.followView();
    router.leavePlace();
    view.open('login');
    router.followView();
    // An ended page gives up its entry to a new one with the same hash. So the new home returns to
    // entry 0, and leaving it overwrites the entry of 'login' instead of adding a third.
    Object.assign(view.pages[0]!, { isEnded: true });
    view.pages = [];
    view.open('home');
    router.followView();
    router.leavePlace();
    expect(history).toEqual(['home', 'home']);
  });

  test('opens a page again on the way forward', async () => {
    // Going back has closed both pages, but their entries remain ahead. A step forward finds no
    // page for them and opens the route again, while the last step back finds 'page/a' still
    // there.
    const { press, shown } = await walk('page/a', 'page/b', 'back', 'back');
    expect([shown(), await press(1), await press(1), await press(-1)]).toEqual([
      'home 1',
      'page/a 2',
      'page/b 3',
      'page/a 2',
    ]);
  });
});

test('a secret leaves the address before anybody else can read it there', async () => {
  const { router, opened, history, typed } = setUp('reset/s1');
  router.add(route('reset/:token', { isSecret: true, open: ({ token }) => opened.push(token) }));
  const started = router.start(Promise.resolve());
  // Checked without waiting: the start conceals the address before its first pause, and keeps the
  // hash to open it later.
  expect(history).toEqual(['']);
  await started;
  typed('reset/s2');
  expect(history).toEqual(['', '']);
  await expect.poll(() => opened).toEqual(['s1', 's2']);
  // A redirect to a secret adds no entry, so the history stays as it was although the page opens.
  await router.redirectTo('reset/s3');
  expect([opened, history, router.hash]).toEqual([['s1', 's2', 's3'], ['', ''], '']);
});
