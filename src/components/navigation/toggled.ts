import { type Opened, router } from '../../foundation/router';
import { goBack } from './go-back';

/** What the address of a page opens that closes when it is entered again while it is seen. */
export function toggled(page: () => Opened): Opened {
  const isSeen = router.view?.visibleRoute === router.hash;
  return isSeen ? () => goBack({ destroy: true }) : page();
}
