import type { Component } from '../../foundation/component';
import type { KindName } from '../kinds';
import type { PagesAbout } from '../pages/found';
import type { PlantRecord } from '../records/fields';

/** The pages that change a site or one of its records. */
export const editPages: PagesAbout = {};

/** Creates a record of a kind in a place. */
export const creationPage = (_kind: KindName, _place: PlantRecord): Component | null => null;
