import { isRegistered, make, type Panel } from '../foundation/component';
import { features } from '../foundation/features';

let menu: Panel | null = null;

let opening: Promise<void> | null = null;

/** Opens the menu that a shaken device shows, once a package brings it; whoever shakes on gets no second one. */
export const showShakeMenu = () => (opening ??= open().finally(() => (opening = null)));

async function open() {
  await features();
  if (!isRegistered('shake')) return;
  if (!menu || menu.isEnded) menu = (await make('shake' as never)) as Panel;
  menu.show();
}
