/*
 * Walks through the application as a browser user would, mostly as a guest, and checks what is
 * shown, what the address says and where the back button leads. Many tests settle a race by hand:
 * `holdBack` takes a pattern and gives back a function, the test reloads or taps in between, and
 * calling that function lets the files through. Whatever is checked between the two calls
 * therefore has to work without those files. Waiting for a role or a text comes before counting,
 * because `count()` and `evaluateAll()` take the page as it is at that moment.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, fillSignIn, holdBack, open, tapTwice } from './application';

test.each(['phone', 'tablet'] as const)(
  'a guest starts on the categories, looks around and walks back through the history, on a %s',
  async (size) => {
    const page = await open(size);
    // Gives back the promise of the wait, so each call needs an `await`. With `exact`, a longer
    // heading that merely contains the name doesn't count.
    const heading = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
    const hash = () => new URL(page.url()).hash;
    // The same address, #more, carries a different heading on each size, so the steps below
    // compare with this value.
    const information = size === 'phone' ? 'Information' : 'About Torvek Industries';
    await page.getByRole('button', { name: 'Bearings' }).waitFor();
    const tabs = page.locator('.tabbar').getByRole('tab');
    expect(await tabs.allInnerTexts()).toEqual(['Home', 'Search', 'Cart', 'Order', 'More']);
    await page.getByRole('tab', { name: 'More' }).click();
    await heading(information);
    expect(hash()).toBe('#more');
    // Shared styles that come again would outdo those of the pages.
    const sheets = await page.evaluate(() => [...document.styleSheets].flatMap(({ href }) => href ?? []));
    // A set drops repeated addresses, so the sizes agree only if no sheet came twice: a, b, a
    // would give 2 against 3. Inline styles have no `href` and are left out beforehand.
    expect(new Set(sheets).size).toBe(sheets.length);
    await page.getByRole('button', { name: 'LOCATIONS' }).click();
    await heading('Locations');
    expect(hash()).toBe('#locations');
    // The title is polled, since nothing says that it changes at the same moment as the heading.
    await expect.poll(() => page.title()).toBe('Locations - Torvek');

    await page.getByRole('button', { name: 'Cancel', exact: true }).click();
    await heading(information);
    await expect.poll(hash).toBe('#more');
    // The page that was left is no stop on the way.
    await page.goBack();
    // If the locations had kept an entry in the history, one step back would show them here
    // instead of the categories.
    await page.getByRole('button', { name: 'Bearings' }).waitFor();
    await page.goForward();
    await heading(information);
  },
);

test.each(['phone', 'tablet'] as const)(
  'what surrounds the first page is there before scripts and styles, stays in its place, and a tap on it counts, on a %s',
  async (size) => {
    const page = await open(size);
    const buttons = page.locator('.toolbar .button, .tabbar .tab');
    // Text and rectangle of each button in document order, so that a single comparison notices a
    // button that moved, grew, changed its label or swapped places.
    const places = () =>
      buttons.evaluateAll((all) =>
        all.map((each) => {
          const { x, y, width, height } = each.getBoundingClientRect();
          return [each.textContent.trim(), x, y, width, height];
        }),
      );
    // Holds back all that comes from the assets folder, so the buttons measured next owe nothing
    // to those files.
    const deliver = await holdBack(page, /\/assets\//);
    // Waiting only for the commit is necessary here: by default a reload waits for the load event,
    // which the held files would keep from coming.
    await page.reload({ waitUntil: 'commit' });
    await expect.poll(async () => (await places()).length).toBe(7);
    const before = await places();
    // This tap falls before the scripts arrive. The wait for the selected tab after `deliver`
    // shows that it was remembered and carried out.
    await page.getByRole('tab', { name: 'Search' }).click();
    await deliver();
    await page.getByRole('tab', { name: 'Search', selected: true }).waitFor();
    expect(await places()).toEqual(before);
  },
);

test('the first categories are asked for while the script is on its way, and only once', async () => {
  const page = await open('phone');
  const asked = /SOLRSearch\.Products$/;
  // The first visit has to finish writing its cache before the storage is cleared. A write that
  // came later would fill it again, and the reload would have no reason to ask.
  await page.waitForFunction(() => localStorage.getItem('taxonomy-cache-last-update'));
  await page.evaluate(() => localStorage.clear());
  const deliver = await holdBack(page, /index-.*\.js/);
  // Listening starts before the reload, as an answer that came earlier than the listener would be
  // missed and the test would hang.
  const answer = page.waitForResponse(asked);
  await page.reload({ waitUntil: 'commit' });
  // The index script is still held at this point, so an answer now means that something else in
  // the document sent the request.
  await answer;
  let again = 0;
  // Counts from here on, after the early request has been answered. Each matching address adds 1
  // and any other adds 0, so a repeated request from the script would leave `again` at 1 or more.
  page.on('request', (request) => (again += Number(asked.test(request.url()))));
  await deliver();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  expect(again).toBe(0);
});

test('a guest sees the first categories while the script is on its way, and goes on with what they begin there', async () => {
  const page = await open('phone');
  const box = page.getByRole('textbox', { name: 'Keyword, MFG or Torvek Part #' });
  const tools = page.getByRole('button', { name: 'Tools' });
  // Reloads with the index script held and returns once Tools can be seen, which proves that the
  // categories are drawn without it. The caller gets the function that lets the script through and
  // decides what the guest does before that.
  const begin = async () => {
    const deliver = await holdBack(page, /index-.*\.js/);
    await page.reload({ waitUntil: 'commit' });
    await tools.waitFor();
    return deliver;
  };

  await page.waitForFunction(() => localStorage.getItem('taxonomy-cache-last-update'));
  // The first round starts with empty storage, the later ones with what the browser has kept by
  // then, so both ways of drawing the categories are covered.
  await page.evaluate(() => localStorage.clear());
  let deliver = await begin();
  // Only the beginning of the search is typed before the script comes. The keyboard goes on below
  // with "orn 62052rsc3", which makes "halvorn 62052rsc3" only if the text, the focus and the
  // cursor all outlast the takeover.
  await box.pressSequentially('halv');
  await tools.scrollIntoViewIfNeeded();
  await deliver();
  await page.locator('#loading').waitFor({ state: 'detached' });
  // The box is measured from the top of the window, not of the document, so this checks that Tools
  // is still about where the scrolling had brought it.
  expect((await tools.boundingBox())!.y).toBeLessThan(800);
  // Letters that come faster are a scanner's, and take the place of the text.
  await page.keyboard.type('orn 62052rsc3', { delay: 60 });
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'Halvorn 6205-2RS C3' }).waitFor();

  await page.goto(new URL('/', page.url()).href);
  // Now the browser has kept them.
  deliver = await begin();
  // Tapped without the script, the category must open once the script is there. The step back
  // afterwards shows that it got its own entry in the history.
  await tools.click();
  await deliver();
  await page.getByRole('heading', { name: 'Tools', exact: true }).waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();

  deliver = await begin();
  await box.fill('halvorn 62052rsc3');
  // Enter is pressed while nothing of the index script has run, so the search has to be kept and
  // carried out after `deliver`.
  await page.keyboard.press('Enter');
  await deliver();
  await page.getByRole('heading', { name: 'Halvorn 6205-2RS C3' }).waitFor();
});

test('whoever sees another page first, or is signed in in another tab, does not see the first one before', async () => {
  const page = await open('phone', 'search');
  // Opens the address that `page` has at the time of the call and checks that only the loading
  // text is there, without any tab. The script stays held until the caller uses the returned
  // function.
  const startWithoutScript = async (one: Page) => {
    const deliver = await holdBack(one, /index-.*\.js/);
    await one.goto(page.url(), { waitUntil: 'commit' });
    await one.getByText('Loading...').waitFor();
    // `count()` doesn't wait, so it would also be 0 on a document that is still empty. The wait
    // for the loading text rules that out.
    expect(await one.getByRole('tab').count()).toBe(0);
    return deliver;
  };
  // A page of the same context shares cookies and storage with the first, as a second tab of one
  // browser does.
  const other = await page.context().newPage();
  const deliver = await startWithoutScript(other);
  await deliver();
  await other.getByRole('tab', { name: 'Search', selected: true }).waitFor();

  // What it still asks for as a guest would take the place of the new session's cookie.
  await other.close();
  await continueAs(page, 'REGION');
  await page.getByRole('tab', { name: 'Manage' }).waitFor();
  // Here the script is never let through, because only what appears before it matters for somebody
  // signed in.
  await startWithoutScript(await page.context().newPage());
});

test('a link opens its tab, also where another package brings it', async () => {
  const page = await open('phone', 'cart');
  await page.getByRole('tab', { name: 'Cart', selected: true }).waitFor();
  // Also back to a tab that was left for one seen before.
  for (const name of ['More', 'Cart']) await page.getByRole('tab', { name }).click();
  // The history now reads Cart, More, Cart. The first step back has to select More and the second
  // the Cart that the link opened.
  for (const name of ['More', 'Cart']) {
    await page.goBack();
    await page.getByRole('tab', { name, selected: true }).waitFor();
  }
  await page.getByRole('button', { name: 'LOCATIONS' }).click();
  await page.getByRole('heading', { name: 'Locations' }).waitFor();
  await page.goBack();
  await page.getByRole('heading', { name: 'Cart' }).waitFor();
});

test('a link opens its page above the first one; one that leads nowhere gives the address back', async () => {
  const page = await open('phone', 'locations');
  await page.getByRole('heading', { name: 'Locations' }).waitFor();
  // Nothing was visited before the link, yet closing its page must uncover the categories.
  await page.getByRole('button', { name: 'Cancel', exact: true }).click();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  await page.evaluate(() => (location.hash = 'logout'));
  await expect.poll(() => new URL(page.url()).hash).toBe('');
});

test('a page opened by its address is not shown before its styles have come', async () => {
  const page = await open('phone', 'locations');
  const heading = page.getByRole('heading', { name: 'Locations' });
  await heading.waitFor();
  const deliver = await holdBack(page, /later-.*\.css/);
  // Set up before the reload for the same reason as any such wait: the script could arrive before
  // somebody listens.
  const script = page.waitForResponse(/open-locator-.*\.js/);
  await page.reload({ waitUntil: 'commit' });
  await script;
  // The script is there and only the styles are missing. The pause gives the page time to appear
  // too early; without it the count would be 0 simply because nothing had been drawn yet.
  await page.waitForTimeout(300);
  expect(await heading.count()).toBe(0);
  await deliver();
  await heading.waitFor();
  // Style links that are added late must be in the document before they are listed.
  await page.waitForLoadState('networkidle');
  // Those of the first screen don't come again after the others, over which they would win.
  const sheets = page.locator('link[rel=stylesheet]');
  const names = await sheets.evaluateAll((all) => all.map((each) => (each as HTMLLinkElement).href));
  // The list must have exactly one entry, so a second link to any other sheet fails as well.
  expect(names).toEqual([expect.stringContaining('/later-')]);
});

test('a page opened by its address comes out from under a tray', async () => {
  const page = await open('tablet');
  await page.getByRole('button', { name: 'SIGN IN' }).click();
  await page.getByLabel('Username').waitFor();
  await page.evaluate(() => {
    location.hash = 'products?searchTerm=halvorn%206205';
  });
  await page.getByRole('heading', { name: 'Search Results' }).waitFor();
  // The heading can be found while a dialog still lies over it, so the dialogs are checked
  // separately, and polled because closing may take a moment.
  await expect.poll(() => page.locator('dialog[open]').count()).toBe(0);
});

test('a double tap opens a page once, and the later of two links wins over a slow one', async () => {
  const page = await open('phone');
  await tapTwice(page.getByRole('button', { name: 'SIGN IN' }));
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  await tapTwice(page.getByRole('button', { name: 'Register Now' }));
  await page.getByRole('heading', { name: 'Register' }).waitFor();
  // One step back for each page: had the double tap opened Register twice, this step would lead to
  // Register again and not to Sign In.
  await page.goBack();
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();

  const [asked, answered] = [
    page.waitForRequest(/SOLRSearch\.Products/),
    page.waitForResponse(/SOLRSearch\.Products/),
  ];
  await page.evaluate(async () => {
    const slow = 'slow?operation=TorvekMobileSOLRSearch.Products&ms=1500';
    await fetch(`/torvek3/practice/${slow}`, { method: 'POST' });
    location.hash = 'products?searchTerm=halvorn';
  });
  await asked;
  await page.evaluate(() => {
    location.hash = 'locations';
  });
  await answered;
  await page.locator('.mask.load-mask').waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Locations' }).waitFor();
  // The heading and the address are checked apart, since the later link has to win in both.
  expect(new URL(page.url()).hash).toBe('#locations');
});

test.each(['phone', 'tablet'] as const)(
  "the browser's back button leads through the pages for signing in, on a %s",
  async (size) => {
    const page = await open(size);
    const heading = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
    await page.getByRole('button', { name: 'Bearings' }).click();
    await heading('Bearings');
    // Each pair holds the button to tap and the heading it leads to. The second round starts from
    // Bearings, where the first must have ended, so a leftover entry in the history would show up
    // there.
    for (const [link, title] of [
      ['Forgot Your User Name or Password?', 'Forgot Username/Password?'],
      ['Register Now', 'Register'],
    ] as const) {
      await page.getByRole('button', { name: 'SIGN IN' }).click();
      await page.getByRole('button', { name: link }).click();
      await heading(title);
      await page.goBack();
      await heading('Sign In');
      await page.goBack();
      // Bearings may be visible beside or behind the sign-in form on a tablet, so its heading
      // alone wouldn't prove that the form has gone.
      await page.getByRole('textbox', { name: 'Username' }).waitFor({ state: 'detached' });
      await heading('Bearings');
    }
  },
);

test('two buttons tapped in turns open and close their pages once', async () => {
  const page = await open('phone');
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  // The code of the sign-in page comes too late for whoever has gone elsewhere.
  const deliver = await holdBack(page, /open-page/);
  await page.getByRole('button', { name: 'LOCATIONS' }).click();
  await page.getByRole('heading', { name: 'Locations' }).waitFor();
  // SIGN IN can't show anything yet, as its code is held, and the second tap on LOCATIONS closes
  // the page it opened. With nothing to wait for after the first, a fixed pause keeps the taps
  // apart.
  for (const name of ['SIGN IN', 'LOCATIONS']) {
    await page.getByRole('button', { name }).click();
    await page.waitForTimeout(300);
  }
  await deliver();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  expect(await page.getByRole('heading', { name: /Locations|Sign In/ }).count()).toBe(0);
});

test('whoever opens a page whose code a newer build has replaced is offered to reload', async () => {
  const page = await open('phone');
  // Together these two answers play a newer build on the server: the version differs and the code
  // of the old one is gone.
  await page.route(/version\.json/, (asked) => asked.fulfill({ json: { build: 'newer' } }));
  await page.route(/open-page/, (asked) => asked.fulfill({ status: 404 }));
  await page.getByRole('button', { name: 'SIGN IN' }).click();
  await page.getByRole('alertdialog', { name: 'Application Update' }).waitFor();
});

test('staff who go on with an older build are not asked again after each tap', async () => {
  const page = await open('phone');
  await page.getByRole('button', { name: 'SIGN IN' }).click();
  // The form must be there before the routes below are set, since its own code would otherwise be
  // refused too. `last()` picks one field where several match, which a plain wait would reject.
  await page.getByRole('textbox', { name: 'Username' }).last().waitFor();
  await page.route(/version\.json/, (asked) => asked.fulfill({ json: { build: 'newer' } }));
  await page.route(/open-page/, (asked) => asked.fulfill({ status: 404 }));
  await fillSignIn(page, 'SALES');
  const update = page.getByRole('alertdialog', { name: 'Application Update' });
  await update.getByRole('button', { name: 'No' }).click();
  await page.getByRole('tab', { name: 'Search' }).click();
  // Missing code is asked for again every two seconds.
  await page.waitForTimeout(3000);
  expect(await update.count()).toBe(0);
});

test('the sign-in page comes too late for whoever has gone on to a page without a link', async () => {
  const page = await open('phone', 'products/detail?itemNo=00108095');
  const features = page.getByRole('heading', { name: 'Product Features' });
  await page.getByRole('heading', { name: 'Product Detail' }).waitFor();
  const deliver = await holdBack(page, /open-page/);
  const asked = page.waitForRequest(/open-page/);
  await page.getByRole('button', { name: 'SIGN IN' }).click();
  // Makes sure that the sign-in code was really asked for before the guest moves on. Otherwise
  // there would be no late arrival to test.
  await asked;
  await page.getByRole('button', { name: 'Product Features' }).click();
  await features.waitFor();
  await deliver();
  await features.waitFor();
  // A single step back must reach the detail page, which it wouldn't if the late sign-in page had
  // slipped into the history.
  await page.goBack();
  await page.getByRole('heading', { name: 'Product Detail' }).waitFor();
});

test('the registration stays away from whoever has closed the panel that led to it', async () => {
  const page = await open('tablet');
  await page.getByRole('button', { name: 'SIGN IN' }).click();
  const deliver = await holdBack(page, /open-registration/);
  await page.getByRole('button', { name: 'Register Now' }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  // The panel has to be gone before the code is let through, or the registration would still have
  // a place to open from.
  await page.getByLabel('Username').waitFor({ state: 'detached' });
  await deliver();
  expect(await page.getByRole('heading', { name: 'Register' }).count()).toBe(0);
});

test('a page whose script can not be had says so, and asks for it again', async () => {
  const page = await open('phone');
  for (const hash of ['', '#search']) {
    // Leaves the application first. Going to an address that differs only after the # loads
    // nothing anew, so the blocked script would never be asked for in the second round.
    await page.goto(`${inject('address')}version.json`);
    await page.route(/index-.*\.js/, (asked) => asked.abort());
    await page.goto(`${inject('address')}${hash}`);
    await page.getByRole('alert').getByText('couldn’t be loaded').waitFor();
    // The block has to go before Retry is tapped, as the new attempt needs the script to come
    // through.
    await page.unroute(/index-.*\.js/);
    await page.getByRole('button', { name: 'Retry' }).click();
    await page.getByRole('tab', { name: hash ? 'Search' : 'Home', selected: true }).waitFor();
  }
});

test('a browser that keeps nothing, or something unreadable, still shows every page', async () => {
  const page = await open('phone');
  const locations = async () => {
    await page.getByRole('button', { name: 'LOCATIONS' }).click();
    await page.getByRole('heading', { name: 'Locations' }).waitFor();
  };
  await locations();
  await page.evaluate(() => {
    // A lone brace is no valid JSON, so parsing it throws. The two names are added because they
    // may not be stored yet at this point.
    for (const each of [localStorage, sessionStorage])
      for (const key of [...Object.keys(each), 'trailBeside', 'user_settings']) each.setItem(key, '{');
  });
  await page.goto(`${inject('address')}#cart`);
  // The step before may change no more than the hash, which keeps the running page. Only a reload
  // makes it read the spoiled entries from the start.
  await page.reload();
  await page.getByRole('heading', { name: 'Cart' }).waitFor();
  await locations();

  await page.addInitScript(() => {
    // Browsers that block storage throw as soon as the property is read, not only when an item is,
    // so the getter itself throws. It applies to documents loaded from now on, hence the reload
    // below.
    const get = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { get, configurable: true });
  });
  await page.goto(`${inject('address')}#products/detail?itemNo=00108095`);
  await page.reload();
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('tab', { name: 'Cart' }).click();
  await page.getByRole('heading', { name: 'Cart (1' }).waitFor();
});

test('Safari 16.4 lacks functions that the application uses, and a guest finds their products all the same', async () => {
  const page = await open('tablet');
  // Init scripts run before those of the page, but only in documents loaded later. Without the
  // reload the functions would still be there.
  await page.addInitScript(() => {
    Reflect.deleteProperty(Element.prototype, 'checkVisibility');
    Reflect.deleteProperty(URL, 'canParse');
    Reflect.deleteProperty(URLSearchParams.prototype, 'size');
  });
  await page.reload();
  await page.getByRole('button', { name: 'Bearings' }).click();
  await page.getByRole('heading', { name: 'Bearings' }).waitFor();
  await page.getByRole('tab', { name: 'More' }).click();
  await page.getByRole('button', { name: 'LOCATIONS' }).click();
  await page.getByRole('heading', { name: 'Locations' }).waitFor();
});

test('whoever has an older browser reads that, and nothing else comes', async () => {
  const page = await open('phone');
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'toReversed'));
  await page.reload({ waitUntil: 'commit' });
  await page.getByRole('alert').waitFor();
  await page.waitForTimeout(1000);
  // The visible text of the whole body is compared, so a tab, a button or a loading text beside
  // the message would fail. The second before it leaves time for such things to appear.
  expect(await page.locator('body').innerText()).toBe(
    'This browser is too old for the application. Please update it.',
  );
});
