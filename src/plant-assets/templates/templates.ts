/*
 * Lets a person save an asset's attributes as a named template, or apply a stored template to an
 * asset. The exported functions each open a tray with the asset as its setting; the tray holds one
 * form, and its save hands that form to submit together with the QEL call to make. Bindings pass
 * the asset down to the size display and the chosen type to the template finder.
 */
import { inputsOf, Radio, Text } from '../../components/fields';
import { boxes } from '../../components/displays/labelled';
import { Tray } from '../../components/panels/tray';
import { submit } from '../../components/submit';
import { any, record, text } from '../../data/record';
import { bindings, create, define, Display, element, html } from '../../foundation/component';
import { formatCount } from '../../foundation/number';
import { QEL } from '../qel';
import type { Asset } from '../records/asset';
import type { TemplateType } from '../stores';
import { TemplateFastFind } from './template-fast-find';

// The attributes of an asset as a template for others.

class NewTemplate extends record('new plant attribute template', { NAME: text() }) {}

class Size extends define(Display, {
  type: 'qel_display_template_size',
  settings: { asset: null as Asset | null },
}) {
  override template() {
    const asset = this.getAsset()!;
    const count = asset.within!.below(asset, 'assetAttributes').length;
    return html`<dl class="facts">${boxes([['Number of assets', formatCount(count)]])}</dl>`;
  }
}

const named = inputsOf(NewTemplate);

class SaveForm extends define(named.Form, {
  type: 'qel_form_save_attribute_template',
  eConfig: {
    txtTemplateName: named(Text, 'NAME', { placeholder: 'Template Name', required: true }),
    size: element(Size),
  },
}) {}

class SaveTemplate extends define(Tray, {
  type: 'qel_dialog_save_attribute_template',
  settings: { title: 'Save as Template', destroyOnHide: true, asset: null as Asset | null },
  eConfig: { form: element(SaveForm) },
}) {
  /**
   * Size starts with a null asset and reads through it unchecked, so its template would throw
   * without this binding.
   */
  static bindings = bindings<SaveTemplate>({ form: { size: (me) => ({ asset: me.getAsset() }) } });

  /**
   * NAME is read before submit is called because the done text is built at that moment; the
   * request uses the same value.
   */
  protected override save() {
    const form = this.getForm()!;
    const { NAME } = form.getValue();
    return submit<NewTemplate>({
      form,
      send: () => QEL.createAssetAttributeTemplate(this.getAsset()!, NAME),
      done: `The asset attribute template "${NAME}" was successfully saved.`,
    });
  }
}

/**
 * The default 'A' matches the finder's own default templateType, so both agree before anybody
 * picks a type.
 */
class Choice extends record('chosen plant attribute template', {
  TYPE: any<TemplateType>({ default: 'A' }),
  TEMPLATE_ID: text(),
}) {}

const chosen = inputsOf(Choice);

class UseForm extends define(chosen.Form, {
  type: 'qel_form_use_attribute_template',
  eConfig: {
    selAttributeType: chosen(Radio, 'TYPE', {
      errorName: 'Template Type',
      options: [
        { text: 'Attribute', value: 'A' },
        { text: 'Item', value: 'I' },
        { text: 'Taxonomy', value: 'T' },
      ],
    }),
    ffAttributeTemplate: chosen(TemplateFastFind, 'TEMPLATE_ID', {
      placeholder: 'Select Template',
      errorName: 'Template',
      required: true,
    }),
  },
}) {
  /**
   * Picking Item turns TYPE from 'A' to 'I'; the finder then empties itself and gets a new store,
   * so a template chosen among attributes isn't sent with type 'I'.
   */
  static bindings = bindings<UseForm>({
    ffAttributeTemplate: { templateType: (me) => me.getValue()?.TYPE },
  });
}

class UseTemplate extends define(Tray, {
  type: 'qel_dialog_use_attribute_template',
  settings: { title: 'Use Attribute Template', destroyOnHide: true, asset: null as Asset | null },
  eConfig: { form: element(UseForm), btnSave: { text: 'Apply' } },
}) {
  protected override save() {
    return submit<Choice>({
      form: this.getForm()!,
      send: ({ TEMPLATE_ID, TYPE }) => QEL.useAssetAttributeTemplate(this.getAsset()!, TEMPLATE_ID, TYPE),
      done: 'The template has been applied to the asset.',
    });
  }
}

/**
 * Each call makes a new tray, which is destroyed when hidden, so no input carries over to the next
 * asset.
 */
export const saveTemplate = (asset: Asset) => create(SaveTemplate, { asset }).show();
export const useTemplate = (asset: Asset) => create(UseTemplate, { asset }).show();
