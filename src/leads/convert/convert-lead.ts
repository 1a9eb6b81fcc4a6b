import { isAnother } from '../../components/catch-up';
import { Wizard } from '../../components/navigation';
import { SectionStep, step } from '../../components/sections';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { changes } from '../../data/changes';
import { notice } from '../../data/request/notice';
import type { RequestOptions } from '../../data/request/request';
import { holdMask } from '../../data/request/view-mask';
import { user } from '../../data/session/current';
import { checkValidation } from '../../components/validation';
import { bindings, define, element } from '../../foundation/component';
import { leadsManagement } from '../operations';
import { Lead } from '../records/lead';
import { CustomerAddress, CustomerInfo } from './steps';

const info = { title: 'Customer Information', form: element(CustomerInfo) };
const address = { title: 'Customer Address', form: element(CustomerAddress) };

export const isConverted = {
  title: 'Notice',
  message: 'The lead has already been converted into a customer.',
};

export const isNotOpen = { title: 'Convert', message: 'This lead is no longer open.' };

/** Makes a customer of a lead. What is typed here is the lead's only once it has been converted. */
export class ConvertLead extends define(Wizard, {
  type: 'leads_management_wizard_convert_lead',
  settings: {
    title: 'Convert Lead',
    /** Made by `copyOf`. */
    lead: null as Lead | null,
    converted: null as (() => unknown) | null,
  },
  eConfig: {
    customerInfo: element(SectionStep, step(info, 'Next')),
    customerAddress: element(SectionStep, step(address)),
  },
}) {
  static bindings = bindings<ConvertLead>({
    subTitle: (me) => me.getLead()?.COMPANY_NAME,
    customerInfo: { record: (me) => me.getLead() },
    customerAddress: { record: (me) => me.getLead() },
  });

  /** It begins at the person's branch; others choose one, also while an order has led them to the branch of its customer. */
  static copyOf(lead: Lead): Lead {
    const copy = lead.deepClone();
    const here = user.currentRollup?.id ?? '';
    copy.CUSTOMER_LOC = user.isBranch && [here, ''].includes(user.ledFrom) ? here : '';
    return copy;
  }

  /**
   * A colleague may have closed the lead meanwhile, or converted it, or the answer to the same request may have been lost:
   * nobody gets a second account. They may also have corrected where it is.
   */
  protected override async finish() {
    const lead = this.getLead()!;
    const { LEAD_ID } = lead;
    // Whoever taps another tab meanwhile takes it for converted.
    const latest = await leadsManagement.getLeadDetail({ LEAD_ID }).finally(holdMask());
    if (!latest.success || this.isEnded) return;
    const isThere = !!latest.data.CUSTOMER_NO;
    if (!isThere && Lead.read(latest.data).LEAD_MODE !== 'open') return void notice.alert(isNotOpen);
    const follow = async () => {
      lead.mergeRow(latest.data);
      return Lead.read(latest.data);
    };
    if (!isThere && (await isAnother(lead, 'COMPANY_ADDRESS', follow))) return;
    // The county was chosen for the city before.
    if (!isThere && !checkValidation(this.getCustomerAddress()!.validate())) return;
    if (isThere) changes.tell('leads', 'customers');
    const isDone = await submit({
      send: async () => (isThere ? { success: true } : this.#convert()),
      done: isThere ? isConverted : 'The lead was successfully converted into a customer.',
      leave: this,
    });
    if (isDone) await this.getConverted()?.();
  }

  /** Without an answer the lead says whether it is a customer by now: a slow server may still be making one of it. */
  #convert() {
    const lead = this.getLead()!;
    const { LEAD_ID } = lead;
    const body = lead.getLeadConversionData();
    const find = async (options: RequestOptions) => {
      const { success, data } = await leadsManagement.getLeadDetail({ LEAD_ID }, options);
      if (!success || !data) return null;
      return data.CUSTOMER_NO ? data : undefined;
    };
    return sendNew('customer', lead, (options) => leadsManagement.convertLead(body, options), find);
  }
}
