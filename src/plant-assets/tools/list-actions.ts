/*
 * Decides which actions a list offers for one kind of record in a place. Adding leads to another
 * address, while the template actions open trays over the asset.
 */
import type { Action } from '../../components/actions';
import { session } from '../../data/session/current';
import { router } from '../../foundation/router';
import { mayChange } from '../access';
import { addressOf, addressToCreate } from '../addresses';
import { wordFor, type KindName } from '../kinds';
import { Asset } from '../records/asset';
import type { PlantRecord } from '../records/fields';
import { saveTemplate, useTemplate } from '../templates/templates';

/**
 * A function, so that the connection is looked up when it is called and not when the list is
 * built.
 */
const isOnline = () => session.isOnline;

/** What a person can do with the records of a kind in a place; `begin` hears that they add one. */
export function listActions(place: PlantRecord, kind: KindName, begin: () => void): readonly Action<void>[] {
  if (!mayChange(kind)) return [];
  const create = (text: string, hash: () => string): Action<void> => ({
    text,
    icon: 'plus',
    // The caller hears of it before the route changes, and the address is worked out only now,
    // from the place as it then stands.
    handler() {
      begin();
      return router.redirectTo(hash(), { force: true });
    },
  });
  // Both must hold: attributes listed for a place that isn't an asset get the plain create action
  // below.
  if (place instanceof Asset && kind === 'assetAttributes')
    return [
      create('Add Attribute', () => addressOf(place, 'attributes/add')),
      { text: 'Save as Template', icon: 'save', when: isOnline, handler: () => saveTemplate(place) },
      { text: 'Use Template', icon: 'folder-open', when: isOnline, handler: () => useTemplate(place) },
    ];
  const hash =
    kind === 'machineComponents'
      ? () => addressOf(place, 'create/component')
      : () => addressToCreate(place, kind);
  return [create(`Create ${wordFor(place.within!.site, kind)}`, hash)];
}
