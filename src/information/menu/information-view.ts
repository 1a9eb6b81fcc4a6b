import { MasterNavContainer } from '../../components/navigation';
import { bindings, define, element } from '../../foundation/component';
import { goToAbout } from '../links';
import { CompanyText } from '../texts/company-text';
import { Information } from './information';

/** The information beside the page that was chosen in it; at first the company tells about itself. */
export class InformationView extends define(MasterNavContainer, {
  type: 'informationlistcontainer',
  eConfig: {
    titlebar: null,
    master: element(Information),
    unchosen: element(CompanyText, {
      text: 'about',
      route: goToAbout.hash(),
      trackViewOnCreate: false,
    }),
  },
}) {
  static bindings = bindings<InformationView>({
    title: (me) => (me.isFree ? me.getUnchosen()!.getTitle() : me.navActiveItem.title),
  });
}
