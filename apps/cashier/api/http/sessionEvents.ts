import { createChannel } from '../../platform/createChannel';

/** Whoever notices the end of a session, a device or a business tells it here to those who can respond. */
const sessionExpired = createChannel('session expired');
const staffSessionExpired = createChannel('staff session expired');
const staffRemoved = createChannel('staff removed');
const outletRefused = createChannel<string>('outlet refused');
const deviceRevoked = createChannel('device revoked');
const businessSuspended = createChannel('business suspended');
const notUnderstood = createChannel('request not understood');
const noShift = createChannel('no shift at the server');

export const emitSessionExpired = sessionExpired.emit;
export const onSessionExpired = sessionExpired.subscribe;
/** Of the person who signed in at the till with a PIN. */
export const emitStaffSessionExpired = staffSessionExpired.emit;
export const onStaffSessionExpired = staffSessionExpired.subscribe;
/** Whoever works the till was taken off the team. */
export const emitStaffRemoved = staffRemoved.emit;
export const onStaffRemoved = staffRemoved.subscribe;
/** Whoever works the till may not read what the outlet in this address has. */
export const emitOutletRefused = outletRefused.emit;
export const onOutletRefused = outletRefused.subscribe;
export const emitDeviceRevoked = deviceRevoked.emit;
export const onDeviceRevoked = deviceRevoked.subscribe;
export const emitBusinessSuspended = businessSuspended.emit;
export const onBusinessSuspended = businessSuspended.subscribe;
/** The server may speak a newer form than this program. */
export const emitNotUnderstood = notUnderstood.emit;
export const onNotUnderstood = notUnderstood.subscribe;
/** Another till has closed it, or the server, and this one hasn't heard. */
export const emitNoShift = noShift.emit;
export const onNoShift = noShift.subscribe;
