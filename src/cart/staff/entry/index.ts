/*
 * Ties type names to functions that import their classes on demand, and adds a footer to the
 * catalogue for searches without results. The class imports here are types only and vanish at run
 * time, so a page's module loads no sooner than its name is asked for.
 */
import { user } from '../../../data/session/current';
import { named, register } from '../../../foundation/component';
import { catalogue } from '../../../products/contributions';
import type { OrderNotebookList } from './order-notebook-list';
import type { StaffCartPage } from './staff-cart-page';
import type { OrderEntryWizard, QuoteEntryWizard } from './steps/wizards';
import type { UnlistedItemFooter } from './unlisted/unlisted-wizard';

register('om_list_notebooks', async () => (await import('./order-notebook-list')).OrderNotebookList);
register('om_page_int_cart', async () => (await import('./staff-cart-page')).StaffCartPage);
register('om_wizard_int_order', async () => (await import('./steps/wizards')).OrderEntryWizard);
register('om_wizard_int_quote', async () => (await import('./steps/wizards')).QuoteEntryWizard);
register(
  'om_form_z_code_footer',
  async () => (await import('./unlisted/unlisted-wizard')).UnlistedItemFooter,
);

/**
 * Gives each registered name its class for the type checker. The keys must match the strings
 * passed to register above.
 */
declare module '../../../foundation/component/registry' {
  interface Types {
    om_list_notebooks: OrderNotebookList;
    om_page_int_cart: StaffCartPage;
    om_wizard_int_order: OrderEntryWizard;
    om_wizard_int_quote: QuoteEntryWizard;
    om_form_z_code_footer: UnlistedItemFooter;
  }
}

// Refers to the footer by name, which leaves the wizard's module unloaded. The user is looked at
// when the condition is called, not on import.
catalogue.noResultsFooter.add({ element: named('om_form_z_code_footer'), when: () => user.isUldaUser });
