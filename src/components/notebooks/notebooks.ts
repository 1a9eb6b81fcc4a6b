/*
 * Lists a document's notes and leads to the page where one is written. The settings that say which
 * document it is feed both the parameters of the list's requests and the page that `open` creates,
 * so a new note belongs to the same document as the list. A tap and the footer button both end in
 * `open`, the one with the tapped record and the other with null.
 */
import { typed } from '../displays/contact';
import { labelled } from '../displays/labelled';
import { Notebooks as NotebookStore, type Notebook as NotebookRecord } from '../../data/common/notebook';
import { user } from '../../data/session/current';
import { bindings, create, define, element, html } from '../../foundation/component';
import { FormFooter } from '../fields';
import { List } from '../list/list';
import { pages } from '../pages';
import { Notebook } from './notebook-page';

/** The notes on a document; who may write opens one by a tap or adds one. */
export class Notebooks extends define(List<NotebookRecord>, {
  type: 'tq_list_notebooks',
  settings: {
    /** A document may bring a store of its own. */
    store: NotebookStore,
    /** The kind of document, such as "OCN". */
    notebookSource: null as string | null,
    keyCtlNo: null as string | null,
    keyLineNo: '0' as string | null,
    tqLoc: null as string | null,
    mayAdd: null as (() => Promise<boolean>) | null,
  },
  eConfig: {
    pullRefresh: true,
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<Notebooks>({
    params: (me) => ({ ...me.#place, notebook_Source: me.getNotebookSource() }),
    // Without write access a tap does nothing and the footer below isn't there, so the list can
    // only be read.
    disableTap: () => !user.hasAccess('notebookWrite'),
    footer: {
      when: () => user.hasAccess('notebookWrite'),
      btnSave: (me) => ({ text: 'Create New', handler: () => me.open(null) }),
    },
  });

  /**
   * Shared by the request parameters and by `open`; a key added here reaches both.
   */
  get #place() {
    return { keyCtlNo: this.getKeyCtlNo(), keyLineNo: this.getKeyLineNo(), tqLoc: this.getTqLoc() };
  }

  protected override row({ NOTEBOOK_TEXT, NOTEBOOK_TYPE_DESC, LAST_UPD_DATE, LUP_NAME }: NotebookRecord) {
    return html`<span class="main">
      <span class="name">${typed(NOTEBOOK_TEXT)}</span>
      <span>${labelled('Type', NOTEBOOK_TYPE_DESC)}</span>
      <span>${labelled('Date', LAST_UPD_DATE)}</span>
      <span>${labelled('Name', LUP_NAME)}</span>
    </span>`;
  }

  protected override onListItemTap(tapped: NotebookRecord) {
    return this.open(tapped);
  }

  /** Without a note, a new one. */
  async open(notebook: NotebookRecord | null) {
    // Asked again here because `open` is public and can be called without going through the tap or
    // the button.
    if (!user.hasAccess('notebookWrite')) return;
    // The page also gets `known`, all rows of this list's store, so the store must be set by the
    // time anybody opens a note.
    await pages.addItemToTab(
      create(Notebook, {
        title: this.getTitle(),
        subTitle: this.getSubTitle(),
        notebookSource: this.getNotebookSource(),
        notebook,
        mayAdd: this.getMayAdd(),
        known: this.getStore()!.allRows,
        ...this.#place,
      }),
    );
  }
}
