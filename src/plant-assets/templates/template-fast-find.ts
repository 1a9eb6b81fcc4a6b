import { FastFind } from '../../components/lookups/fast-find';
import type { StoreSettings } from '../../data/store';
import { define } from '../../foundation/component';
import { type AttributeTemplate, templatesOf, type TemplateType } from '../stores';

/** Finds a template of a type; all of them are offered until something is typed. */
export class TemplateFastFind extends define(FastFind, {
  type: 'qel_field_attribute_template_fast_find',
  settings: {
    minChars: 0,
    displayField: 'DISPLAY',
    valueField: 'VALUE',
    templateType: 'A' as TemplateType,
  },
}) {
  protected override makeStore(given: StoreSettings<AttributeTemplate>) {
    return templatesOf(this.getTemplateType(), { autoLoad: true, ...given });
  }

  protected override ready() {
    super.ready();
    // What an earlier text has found isn't all there is.
    const offerAll = () => {
      if (!this.lookup.text && this.getStore()?.params.query) this.lookup.search();
    };
    this.on('expanded', offerAll);
    this.on('clearicontap', offerAll);
  }

  /** A template that was chosen isn't among the others; what was looked for in vain may be. */
  updateTemplateType() {
    if (!this.isConfigured) return;
    const sought = this.lookup.isOpen ? this.lookup.text : '';
    this.empty();
    this.setStore({});
    if (!sought) return;
    this.lookup.type(sought);
    // The one that is called so is chosen, as whenever people go on from the field.
    this.left();
  }
}
