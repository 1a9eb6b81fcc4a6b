import { applications } from './applications/applications';
import { fillMissingRoute } from './missing-page';

/** Whatever the application's own menus lead to answers, also before its package is there. */
export function fillMissingPages() {
  for (const { route, text } of applications) fillMissingRoute(route, text);
}
