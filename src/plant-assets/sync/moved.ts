import { kindNames, kindOf, kinds } from '../kinds';
import { openSites } from '../open-sites';
import { PlantSite } from '../plant-site';
import type { PlantRecord } from '../records/fields';

const lineOf = (name: string, id: unknown) => `${name} ${String(id)}`;

/** What the server tells and this site doesn't hold, apart from what belongs to something else. */
function newsIn(site: PlantSite, reply: Readonly<Record<string, unknown>>) {
  const lines = kindNames.flatMap((name) => {
    const { owner, model } = kinds[name];
    const rows = owner || !Array.isArray(reply[name]) ? [] : (reply[name] as Record<string, unknown>[]);
    const ids = rows.filter(({ DELETED }) => DELETED !== 'Y').map((row) => String(row[model.idProperty]));
    return ids.filter((id) => !site.find(name, id)).map((id) => lineOf(name, id));
  });
  return new Set(lines);
}

/**
 * The company may have moved here what was changed on this device while it was another site's: the change comes with it.
 * Once stored, its rows take the place of the former ones.
 */
export async function bringChanges(site: PlantSite, reply: Readonly<Record<string, unknown>>) {
  const others = new Set([...openSites.ids(), ...(await site.log.otherSites(site.id))]);
  others.delete(site.id);
  const news = others.size ? newsIn(site, reply) : new Set<string>();
  if (!news.size) return;
  for (const id of others) {
    // Another tab may show it.
    const open = openSites.find(id);
    const other = open?.isLoaded ? open : new PlantSite(id);
    await other.load();
    const isMoved = (record: PlantRecord) => {
      const whole = other.ownerOf(record) ?? record;
      return news.has(lineOf(kindOf(whole), whole.id));
    };
    for (const record of other.waiting.filter(isMoved)) {
      const own = new record.kind(record.getData(true)) as PlantRecord;
      own.setAny('SITE_ID' in own.kind.table ? 'SITE_ID' : 'PARENT_SITE_ID', site.id);
      site.add(kindOf(own), [own]);
      site.setChange(own, other.changeOf(record));
    }
    if (other === open) other.giveAway(isMoved);
    else other.end();
  }
}
