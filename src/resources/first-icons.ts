import angleLeft from '@fortawesome/fontawesome-free/svgs/solid/angle-left.svg?raw';
import bars from '@fortawesome/fontawesome-free/svgs/solid/bars.svg?raw';
import box from '@fortawesome/fontawesome-free/svgs/solid/box.svg?raw';
import ellipsisV from '@fortawesome/fontawesome-free/svgs/solid/ellipsis-v.svg?raw';
import home from '@fortawesome/fontawesome-free/svgs/solid/home.svg?raw';
import mapMarkerAlt from '@fortawesome/fontawesome-free/svgs/solid/map-marker-alt.svg?raw';
import search from '@fortawesome/fontawesome-free/svgs/solid/search.svg?raw';
import shoppingCart from '@fortawesome/fontawesome-free/svgs/solid/shopping-cart.svg?raw';
import times from '@fortawesome/fontawesome-free/svgs/solid/times.svg?raw';
import user from '@fortawesome/fontawesome-free/svgs/solid/user.svg?raw';

/** Those that the first screen shows. */
export const firstIcons = {
  'angle-left': angleLeft,
  bars,
  box,
  'ellipsis-v': ellipsisV,
  home,
  'map-marker-alt': mapMarkerAlt,
  search,
  'shopping-cart': shoppingCart,
  times,
  user,
};
