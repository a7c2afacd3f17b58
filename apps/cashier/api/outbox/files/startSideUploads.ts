/*
 * Ties the picture uploads to the events that should start them, and returns one function that
 * ends all the subscriptions. A drain's end runs them with their backoff intact, while a returning
 * connection clears the backoff first.
 */
import { allOf } from '../../../platform/allOf';
import { subscribeNetworkBack, subscribeOnlineStatus } from '../../online/onlineStatus';
import { subscribeDrainEnd } from '../drain';
import { resetAttendanceBackoff, uploadAttendanceNow } from './attendance';
import { resetReceiptPhotoBackoff, uploadReceiptPhotosNow } from './receiptPhotos';

/**
 * The subscriptions don't wait for the promise, so a failure is logged here rather than left
 * unhandled.
 */
const quietly = (upload: () => Promise<void>) => () => {
  upload().catch((error) => console.warn('outbox: pictures could not be looked through', error));
};

/** Sends pictures beside the queue: after each drain, and at once when the server is back. */
export function startSideUploads(): () => void {
  const retryPhotos = quietly(resetReceiptPhotoBackoff);
  const retryPunches = quietly(resetAttendanceBackoff);
  const ends = [
    subscribeDrainEnd(quietly(uploadReceiptPhotosNow)),
    subscribeDrainEnd(quietly(uploadAttendanceNow)),
    subscribeOnlineStatus((status) => {
      // Other statuses must not clear the backoff.
      if (status !== 'online') return;
      retryPhotos();
      retryPunches();
    }),
    subscribeNetworkBack(retryPunches),
  ];
  return allOf(ends);
}
