// Everything that only a till with an account needs, in one file: parts of its own would move what they share with the
// till into the download before the sign-in.
export { GuestOrders } from '../guests/GuestOrders';
export { LatePrints } from '../kitchen/jobs/LatePrints';
export { startBell } from '../rental/alarm/bell';
export { SiteRequestNews } from '../siteRequests/SiteRequestNews';
export { Till } from './Till';
