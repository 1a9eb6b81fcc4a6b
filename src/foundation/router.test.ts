import { describe, expect, test } from 'vitest';
import type { Component } from './component';
import { onBindingError } from './reactive';
import { hashOf, route, Router, type HashPlace, type RouterView } from './router';

const emptyView: RouterView = {
  visibleRoute: null,
  holdsBack: () => false,
  addItemToTab: async () => {},
  returnTo: async () => true,
  stepBackHere: () => false,
  openingFailed() {},
};

function setUp(start = '') {
  const history = [start];
  let changed: Parameters<HashPlace['listen']>[0] = () => {};
  const place: HashPlace = {
    read: () => history.at(-1)!,
    write: (hash, replace) => history.splice(replace ? -1 : history.length, 1, hash),
    listen: (listener) => (changed = listener),
  };
  const router = new Router(place);
  const opened: unknown[] = [];
  const goTo = (hash: string, goOn: (() => void) | null) => {
    history.push(hash);
    changed(goOn);
  };
  const typed = (hash: string) => goTo(hash, null);
  const returned = (hash: string) => goTo(hash, () => opened.push('next entry'));
  return { router, opened, history, typed, returned };
}

test('a route reads the hash of its pattern back, whatever it holds', () => {
  const pattern = 'orders/:id/lines:query';
  const line = route(pattern, { open: () => {} });
  for (const params of [
    { id: '12', query: {} },
    { id: "O'Neill & Söhne / 50%", query: { name: 'a~b=c&d?', tqLoc: 'GA03' } },
  ]) {
    expect(line.match(hashOf(pattern, { id: params.id, ...params.query }))).toEqual(params);
  }
  for (const hash of ['orders', 'orders//lines', 'orders/1/lines/2', 'my/orders/1/lines', 'orders/%/lines'])
    expect(line.match(hash)).toBeNull();
  expect(line.match('orders/1/lines?')).toEqual({ id: '1', query: {} });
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
    await router.redirectTo('');
    await router.redirectTo('', { force: true });
    typed('more');
    await expect.poll(() => opened).toEqual(['more', 'home', 'home', 'more']);
    router.silentRedirectTo('');
    expect([history.at(-1), opened.length]).toEqual(['', 4]);
  });

  test('the hash of the start waits, unless the person has gone elsewhere', async () => {
    for (const goes of [false, true]) {
      const { router, opened, history } = setUp('more');
      router.add(
        route('cart', { open: () => opened.push('cart') }),
        route('more', { open: () => opened.push('more') }),
      );
      let restored = () => {};
      const started = router.start(new Promise<void>((done) => (restored = done)));
      router.silentRedirectTo('');
      expect(history.at(-1)).toBe('more');
      if (goes) await router.redirectTo('cart');
      restored();
      await started;
      expect(opened).toEqual([goes ? 'cart' : 'more']);
    }
  });

  test('the address names the page that is seen, and going back finds one that is still there', async () => {
    const { router, opened, history, returned } = setUp('');
    let isHeld = false;
    const view = {
      ...emptyView,
      visibleRoute: 'home',
      holdsBack: () => isHeld,
      returnTo: async (hash: string) => hash === 'home',
      openingFailed: () => opened.push('failed'),
    };
    router.view = view;
    router.add(
      route('menu', { open: () => opened.push('menu') }),
      route('page', { open: () => (view.visibleRoute = 'page') }),
    );
    await router.start();
    await router.redirectTo('menu');
    await router.redirectTo('nowhere');
    expect(history.at(-1)).toBe('home');
    await router.redirectTo('page');
    expect(history.at(-1)).toBe('page');
    returned('page');
    isHeld = true;
    returned('menu');
    await expect.poll(() => history.at(-1)).toBe('page');
    isHeld = false;
    returned('home');
    returned('menu');
    await expect.poll(() => opened).toEqual(['menu', 'next entry', 'menu']);

    const lost = route('lost', { open: () => Promise.reject(new Error('No connection')) });
    const stop = onBindingError(() => {});
    router.add(lost);
    expect([await router.redirectTo('lost'), opened.at(-1), history.at(-1)]).toEqual([
      false,
      'failed',
      'page',
    ]);
    stop();
  });

  test('once for a double tap, under its own hash until the person goes elsewhere', async () => {
    const { router, opened, history } = setUp('home');
    const view = { ...emptyView, visibleRoute: 'home' };
    let answer = () => {};
    const slow = (hash: string) =>
      route(hash, { open: () => (opened.push(hash), new Promise<void>((done) => (answer = done))) });
    router.add(slow('login'), slow('orders'));
    await router.start();
    router.view = view;
    const taps = [1, 2].map(() => router.redirectTo('login', { force: true }));
    await expect.poll(() => opened).toEqual(['login']);
    // Something has changed on a page that isn't seen.
    router.nameVisiblePage();
    expect(history.at(-1)).toBe('login');
    answer();
    expect([await Promise.all(taps), history.at(-1), opened]).toEqual([[true, true], 'home', ['login']]);

    const later = router.redirectTo('orders');
    view.visibleRoute = 'more';
    router.nameVisiblePage();
    expect([await later, history.at(-1), opened]).toEqual([false, 'more', ['login']]);
  });

  test('shows the page of the last link, whichever comes first, and goes on to the hash that a page names', async () => {
    const { router, opened, history } = setUp('home');
    const pageOf = (name: string) =>
      ({ name, end: () => opened.push(`${name} ended`) }) as unknown as Component;
    let answer = (_page: Component) => {};
    router.add(
      route('slow', {
        page: () => (opened.push('slow asked'), new Promise<Component>((done) => (answer = done))),
      }),
      route('found', { page: () => pageOf('found') }),
      route('search', { page: () => 'found' }),
    );
    await router.start();
    router.view = {
      ...emptyView,
      addItemToTab: async (page) => opened.push((page as unknown as { name: string }).name),
    };
    const slow = router.redirectTo('slow');
    await expect.poll(() => opened).toEqual(['slow asked']);
    await router.redirectTo('search');
    answer(pageOf('slow'));
    await slow;
    expect([opened, history]).toEqual([
      ['slow asked', 'found', 'slow ended'],
      ['home', 'slow', 'found'],
    ]);
  });

  test('waits for the step before, which may refuse, and a later one takes its place', async () => {
    const { router, opened } = setUp();
    const answers: Record<string, (answer: unknown) => void> = {};
    router.add(
      route('ask/:name', {
        before: ({ name }) => new Promise((answer) => (answers[name] = answer)),
        open: ({ name }) => opened.push(name),
      }),
      route('refused', {
        before: () => Promise.reject(new Error('Insufficient Permissions')),
        open: () => opened.push('!'),
      }),
    );
    const slow = router.redirectTo('ask/slow');
    const quick = router.redirectTo('ask/quick');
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
    const { router, opened, history, returned } = setUp('more');
    let answer = () => {};
    router.add(
      route('more', { open: () => opened.push(router.hash) }),
      route('checkout', {
        before: () => new Promise<void>((resolve) => (answer = resolve)),
        open: () => opened.push(router.hash),
      }),
    );
    await router.start();
    router.view = {
      ...emptyView,
      holdsBack: () => isHeld,
      get visibleRoute() {
        return opened.at(-1) as string;
      },
    };
    const opening = router.redirectTo('checkout');
    returned('more');
    answer();
    expect(await opening).toBe(isHeld);
    expect([opened, history.at(-1), router.hash]).toEqual([expected, hash, hash]);
  });
});

test('a secret leaves the address before anybody else can read it there', async () => {
  const { router, opened, history, typed } = setUp('reset/s1');
  router.add(route('reset/:token', { isSecret: true, open: ({ token }) => opened.push(token) }));
  const started = router.start(Promise.resolve());
  expect(history).toEqual(['']);
  await started;
  typed('reset/s2');
  expect(history).toEqual(['', '']);
  await expect.poll(() => opened).toEqual(['s1', 's2']);
  await router.redirectTo('reset/s3');
  expect([opened, history, router.hash]).toEqual([['s1', 's2', 's3'], ['', ''], '']);
});
