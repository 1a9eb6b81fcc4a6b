/*
 * Edits an opportunity's location, title and description. Choosing a location also stores its role
 * on the opportunity, and an edit of the location can take the customer away again, by means of
 * the empty values that the customer form's valuesOf gives for null.
 */
import { inputsOf, Text, TextArea } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { ROLE } from '../../data/constants';
import type { RollupNode } from '../../data/session/rollup-node';
import { define } from '../../foundation/component';
import { Opportunity } from '../records/opportunity';
import { valuesOf } from './customer-form';

const opportunity = inputsOf(Opportunity);

/** Neither teams nor the whole company sell anything. */
export const sells = ({ userRole }: RollupNode) => userRole !== ROLE.TEAM && userRole !== ROLE.EXEC;

/** Where it is, and what it is about. */
export class HeaderForm extends define(opportunity.Form, {
  type: 'project_tracking_form_project_header',
  eConfig: {
    selLocation: opportunity(fastFind.Location, 'TQ_LOC', {
      label: 'TQ Location',
      store: { filters: [{ property: 'id', filterFn: sells }] },
      defaultToCurrent: false,
      required: true,
    }),
    txtTitle: opportunity(Text, 'PROJECT_TITLE', { label: 'Title', placeholder: 'Title', required: true }),
    txtDescription: opportunity(TextArea, 'PROJECT_DESCRIPTION', {
      label: 'Description',
      placeholder: 'Description',
      errorName: 'Project Description',
      maxLength: 100,
      required: true,
    }),
  },
}) {
  /** While it is made, a customer of another location can't be found any more. */
  #forgetCustomer() {
    const of = this.getValue();
    const location = this.getSelLocation()!.getSelection() as RollupNode | null;
    // The customer may stay where their branch is found at or below the new location: moving from
    // TX13 to a region that holds TX13 keeps them.
    const isTheirs = location?.withAllBelow().some(({ id }) => id === of.CUSTOMER_TQ_LOC);
    // Without a selected location nobody can say where the customer belongs, so an emptied field
    // leaves them alone, as does a saved opportunity.
    if (of.isSaved || !of.CUSTOMER_TQ_LOC || !location || isTheirs) return;
    // The contact isn't among the values of a customer, so it has to be emptied separately.
    of.set({ ...valuesOf(null), CUSTOMER_OWNER: '' });
  }

  protected override ready() {
    super.ready();
    // Emptying the field leaves the last role in place.
    this.getSelLocation()!.on('select', (_field, [chosen]) => {
      if (chosen) this.getValue().TQ_LOC_ROLE = (chosen as RollupNode).userRole;
    });
    this.followEdit(
      ({ TQ_LOC }) => TQ_LOC,
      () => this.#forgetCustomer(),
    );
  }
}
