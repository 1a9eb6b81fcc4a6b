import ccAmex from '@fortawesome/fontawesome-free/svgs/brands/cc-amex.svg?raw';
import ccMastercard from '@fortawesome/fontawesome-free/svgs/brands/cc-mastercard.svg?raw';
import ccVisa from '@fortawesome/fontawesome-free/svgs/brands/cc-visa.svg?raw';
import fedex from '@fortawesome/fontawesome-free/svgs/brands/fedex.svg?raw';
import ups from '@fortawesome/fontawesome-free/svgs/brands/ups.svg?raw';
import bookmarkOutline from '@fortawesome/fontawesome-free/svgs/regular/bookmark.svg?raw';
import addressCard from '@fortawesome/fontawesome-free/svgs/solid/address-card.svg?raw';
import angleDown from '@fortawesome/fontawesome-free/svgs/solid/angle-down.svg?raw';
import angleRight from '@fortawesome/fontawesome-free/svgs/solid/angle-right.svg?raw';
import angleUp from '@fortawesome/fontawesome-free/svgs/solid/angle-up.svg?raw';
import backspace from '@fortawesome/fontawesome-free/svgs/solid/backspace.svg?raw';
import barcode from '@fortawesome/fontawesome-free/svgs/solid/barcode.svg?raw';
import bell from '@fortawesome/fontawesome-free/svgs/solid/bell.svg?raw';
import book from '@fortawesome/fontawesome-free/svgs/solid/book.svg?raw';
import bookmark from '@fortawesome/fontawesome-free/svgs/solid/bookmark.svg?raw';
import boxes from '@fortawesome/fontawesome-free/svgs/solid/boxes.svg?raw';
import building from '@fortawesome/fontawesome-free/svgs/solid/building.svg?raw';
import bullhorn from '@fortawesome/fontawesome-free/svgs/solid/bullhorn.svg?raw';
import calculator from '@fortawesome/fontawesome-free/svgs/solid/calculator.svg?raw';
import calendarAlt from '@fortawesome/fontawesome-free/svgs/solid/calendar-alt.svg?raw';
import calendarCheck from '@fortawesome/fontawesome-free/svgs/solid/calendar-check.svg?raw';
import camera from '@fortawesome/fontawesome-free/svgs/solid/camera.svg?raw';
import cartPlus from '@fortawesome/fontawesome-free/svgs/solid/cart-plus.svg?raw';
import chartLine from '@fortawesome/fontawesome-free/svgs/solid/chart-line.svg?raw';
import check from '@fortawesome/fontawesome-free/svgs/solid/check.svg?raw';
import chevronDown from '@fortawesome/fontawesome-free/svgs/solid/chevron-down.svg?raw';
import chevronRight from '@fortawesome/fontawesome-free/svgs/solid/chevron-right.svg?raw';
import chevronUp from '@fortawesome/fontawesome-free/svgs/solid/chevron-up.svg?raw';
import clipboard from '@fortawesome/fontawesome-free/svgs/solid/clipboard.svg?raw';
import clock from '@fortawesome/fontawesome-free/svgs/solid/clock.svg?raw';
import cloudDownloadAlt from '@fortawesome/fontawesome-free/svgs/solid/cloud-download-alt.svg?raw';
import cloudUploadAlt from '@fortawesome/fontawesome-free/svgs/solid/cloud-upload-alt.svg?raw';
import cog from '@fortawesome/fontawesome-free/svgs/solid/cog.svg?raw';
import commentAlt from '@fortawesome/fontawesome-free/svgs/solid/comment-alt.svg?raw';
import copy from '@fortawesome/fontawesome-free/svgs/solid/copy.svg?raw';
import creditCard from '@fortawesome/fontawesome-free/svgs/solid/credit-card.svg?raw';
import crosshairs from '@fortawesome/fontawesome-free/svgs/solid/crosshairs.svg?raw';
import download from '@fortawesome/fontawesome-free/svgs/solid/download.svg?raw';
import envelope from '@fortawesome/fontawesome-free/svgs/solid/envelope.svg?raw';
import exclamationCircle from '@fortawesome/fontawesome-free/svgs/solid/exclamation-circle.svg?raw';
import exclamationTriangle from '@fortawesome/fontawesome-free/svgs/solid/exclamation-triangle.svg?raw';
import eyeSlash from '@fortawesome/fontawesome-free/svgs/solid/eye-slash.svg?raw';
import eye from '@fortawesome/fontawesome-free/svgs/solid/eye.svg?raw';
import fileAlt from '@fortawesome/fontawesome-free/svgs/solid/file-alt.svg?raw';
import filter from '@fortawesome/fontawesome-free/svgs/solid/filter.svg?raw';
import folderOpen from '@fortawesome/fontawesome-free/svgs/solid/folder-open.svg?raw';
import image from '@fortawesome/fontawesome-free/svgs/solid/image.svg?raw';
import industry from '@fortawesome/fontawesome-free/svgs/solid/industry.svg?raw';
import heart from '@fortawesome/fontawesome-free/svgs/solid/heart.svg?raw';
import infoCircle from '@fortawesome/fontawesome-free/svgs/solid/info-circle.svg?raw';
import handshake from '@fortawesome/fontawesome-free/svgs/solid/handshake.svg?raw';
import link from '@fortawesome/fontawesome-free/svgs/solid/link.svg?raw';
import lock from '@fortawesome/fontawesome-free/svgs/solid/lock.svg?raw';
import minus from '@fortawesome/fontawesome-free/svgs/solid/minus.svg?raw';
import mobileAlt from '@fortawesome/fontawesome-free/svgs/solid/mobile-alt.svg?raw';
import newspaper from '@fortawesome/fontawesome-free/svgs/solid/newspaper.svg?raw';
import paperclip from '@fortawesome/fontawesome-free/svgs/solid/paperclip.svg?raw';
import pencilAlt from '@fortawesome/fontawesome-free/svgs/solid/pencil-alt.svg?raw';
import phone from '@fortawesome/fontawesome-free/svgs/solid/phone.svg?raw';
import piggyBank from '@fortawesome/fontawesome-free/svgs/solid/piggy-bank.svg?raw';
import plusCircle from '@fortawesome/fontawesome-free/svgs/solid/plus-circle.svg?raw';
import plus from '@fortawesome/fontawesome-free/svgs/solid/plus.svg?raw';
import questionCircle from '@fortawesome/fontawesome-free/svgs/solid/question-circle.svg?raw';
import running from '@fortawesome/fontawesome-free/svgs/solid/running.svg?raw';
import signOutAlt from '@fortawesome/fontawesome-free/svgs/solid/sign-out-alt.svg?raw';
import sort from '@fortawesome/fontawesome-free/svgs/solid/sort.svg?raw';
import save from '@fortawesome/fontawesome-free/svgs/solid/save.svg?raw';
import smile from '@fortawesome/fontawesome-free/svgs/solid/smile.svg?raw';
import star from '@fortawesome/fontawesome-free/svgs/solid/star.svg?raw';
import store from '@fortawesome/fontawesome-free/svgs/solid/store.svg?raw';
import syncAlt from '@fortawesome/fontawesome-free/svgs/solid/sync-alt.svg?raw';
import thumbtack from '@fortawesome/fontawesome-free/svgs/solid/thumbtack.svg?raw';
import thumbsUp from '@fortawesome/fontawesome-free/svgs/solid/thumbs-up.svg?raw';
import trashAlt from '@fortawesome/fontawesome-free/svgs/solid/trash-alt.svg?raw';
import undo from '@fortawesome/fontawesome-free/svgs/solid/undo.svg?raw';
import userPlus from '@fortawesome/fontawesome-free/svgs/solid/user-plus.svg?raw';
import userTag from '@fortawesome/fontawesome-free/svgs/solid/user-tag.svg?raw';
import users from '@fortawesome/fontawesome-free/svgs/solid/users.svg?raw';
import warehouse from '@fortawesome/fontawesome-free/svgs/solid/warehouse.svg?raw';
import wifi from '@fortawesome/fontawesome-free/svgs/solid/wifi.svg?raw';
import windowClose from '@fortawesome/fontawesome-free/svgs/solid/window-close.svg?raw';
import excess from './pictures/excess.svg?raw';
import supplied from './pictures/supplied.svg?raw';

/**
 * The icons in use, under their names at https://fontawesome.com/v5/search?m=free. Add one here to use it; they
 * are loaded once the first screen stands.
 */
export const icons = {
  'address-card': addressCard,
  'angle-down': angleDown,
  'angle-right': angleRight,
  'angle-up': angleUp,
  backspace,
  barcode,
  bell,
  book,
  bookmark,
  'bookmark-outline': bookmarkOutline,
  boxes,
  building,
  bullhorn,
  calculator,
  'calendar-alt': calendarAlt,
  'calendar-check': calendarCheck,
  camera,
  'cc-amex': ccAmex,
  'cc-mastercard': ccMastercard,
  'cc-visa': ccVisa,
  'cart-plus': cartPlus,
  'chart-line': chartLine,
  check,
  'chevron-down': chevronDown,
  'chevron-right': chevronRight,
  'chevron-up': chevronUp,
  clipboard,
  clock,
  'cloud-download-alt': cloudDownloadAlt,
  'cloud-upload-alt': cloudUploadAlt,
  cog,
  'comment-alt': commentAlt,
  copy,
  'credit-card': creditCard,
  crosshairs,
  download,
  envelope,
  excess,
  'exclamation-circle': exclamationCircle,
  'exclamation-triangle': exclamationTriangle,
  eye,
  'eye-slash': eyeSlash,
  fedex,
  'file-alt': fileAlt,
  filter,
  'folder-open': folderOpen,
  handshake,
  image,
  industry,
  heart,
  'info-circle': infoCircle,
  link,
  lock,
  minus,
  'mobile-alt': mobileAlt,
  newspaper,
  paperclip,
  'pencil-alt': pencilAlt,
  phone,
  'piggy-bank': piggyBank,
  plus,
  'plus-circle': plusCircle,
  'question-circle': questionCircle,
  running,
  save,
  'sign-out-alt': signOutAlt,
  sort,
  smile,
  star,
  store,
  supplied,
  'sync-alt': syncAlt,
  thumbtack,
  'thumbs-up': thumbsUp,
  'trash-alt': trashAlt,
  undo,
  'user-plus': userPlus,
  ups,
  'user-tag': userTag,
  users,
  warehouse,
  wifi,
  'window-close': windowClose,
};
