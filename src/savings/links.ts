import { link } from '../foundation/router';

/** Addresses are in small letters; `capitals` reads them. */
export const goToSavings = link(
  'costsavings/list',
  /** A location below the person's own, whose customers are shown. */
  {} as { at?: string },
);
export const goToCorporateAccount = link('costsavings/detail/:natlAcctNo');
export const goToLocalAccount = link('costsavings/detail/:customerNo/:tqLoc');
export const goToPending = link(
  'costsavings/pending/:customerNo?/:tqLoc?',
  /** A corporate account has no customer number. */
  {} as { corp?: string },
);
/** The type is "corp" for a national account, whose number then stands for the customer's. */
export const goToSummary = link(
  'costsavings/summary/:type/:customerNo/:tqLoc/:orderCtlNo?/:orderLineNo?',
  {} as { status?: string; view?: string; corpName?: string },
);
export const goToItem = link('costsavings/item/:vasCtlNo/:tqLoc');
export const goToEdit = link('costsavings/edit/:vasCtlNo/:tqLoc');
export const goToCreate = link(
  'costsavings/create/:customerNo?/:tqLoc?/:orderCtlNo?/:orderLineNo?/:customerName?',
  /** A corporate account has no customer number. */
  {} as { corp?: string; corpName?: string },
);
