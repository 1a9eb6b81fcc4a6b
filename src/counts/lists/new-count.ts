import { bindings, define, element } from '../../foundation/component';
import { MasterNavContainer } from '../../components/navigation';
import { QuarnCustomerList } from './quarn-customer-list';

/** Where staff choose what to count: a customer, and beside them the parts of their stock. */
export class NewCount extends define(MasterNavContainer, {
  type: 'count_new_count',
  settings: { tqLoc: null as string | null },
  eConfig: { master: element(QuarnCustomerList) },
}) {
  static bindings = bindings<NewCount>({ master: { tqLoc: (me) => me.getTqLoc() } });

  override get place() {
    return this.getTqLoc();
  }
}
