import { leavePage, MasterNavContainer } from '../../components/navigation';
import { whenBack } from '../../components/when-back';
import { bindings, type Component, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { addressOf } from '../addresses';
import { offerStoreroomsOf } from '../code-lists';
import { kinds } from '../kinds';
import { RecordPage } from '../pages/record-page';
import type { PlantSite } from '../plant-site';
import { QEL } from '../qel';

/** An open site with the pages of its records. They all show the same data, which is held until this is left. */
export class SiteView extends define(MasterNavContainer, {
  type: 'plant_site_view',
  settings: { site: null as PlantSite | null },
  eConfig: { titlebar: null, master: element(RecordPage) },
}) {
  static bindings = bindings<SiteView>({
    route: (me) => addressOf(me.getSite()!.site),
    master: {
      record: (me) => me.getSite()!.site,
      subTitle: (me) => me.getSite()!.site.PRIMARY_CUSTOMER,
    },
  });

  protected override ready() {
    super.ready();
    const site = this.getSite()!;
    this.keep(() => QEL.releaseSite(site));
    void QEL.loadAttachments(site.site, kinds.sites.image, true);
    this.onSeen(() => void offerStoreroomsOf(site));
    whenBack(this, () => void QEL.followOthers(site));
    // Somebody has taken its data off this device, from a list in another tab.
    this.follow(
      () => site.site.DOWNLOADED,
      (isHere) => void (isHere || leavePage(this)),
    );
  }

  /** "Edit" under the title of a machine or an asset must never mean the site. */
  protected override get isMasterActing() {
    return !this.activeItem;
  }

  /** Back to the site alone, where it can be synchronised and edited. */
  override get hasWayBack() {
    return super.hasWayBack || (screen.isWide && !!this.activeItem);
  }

  override takes(page: Component) {
    return super.takes(page) && page.getBeside()?.given.site === this.getSite();
  }
}
