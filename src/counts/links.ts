import { link } from '../foundation/router';

/** Whose counts: "S" QUARN, "I" inventory, "B" picking, without a type all; at the present location unless another is named. */
export interface CountsQuery {
  readonly type?: string;
  readonly tqLoc?: string;
}

export interface CountGroupQuery {
  readonly tqLoc: string;
  readonly groupId: string;
  readonly planId: string;
  readonly storeroomNo: string;
}

export const goToCounts = link('count', {} as CountsQuery);
export const goToCountGroup = link('count/group', {} as CountGroupQuery);
