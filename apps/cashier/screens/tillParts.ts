/** What a till with an account needs. */
export { MenuNews } from '../catalog/MenuNews';
export { GuestOrders } from '../guests/GuestOrders';
export { LatePrints } from '../kitchen/jobs/LatePrints';
export { SignupPreview } from '../onboarding/preview/SignupPreview';
export { startBell } from '../rental/alarm/bell';
export { KnownPicture } from '../session/signin/setup/KnownPicture';
export { SiteRequestNews } from '../siteRequests/SiteRequestNews';
export { ReportsChip } from './ReportsChip';
export { Till } from './Till';
