/*
 * English reasons why a request from the web page can't be answered: taken, expired or offline.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * None has slots, so each shows as it stands.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.siteRequestTaken': 'Another device has already answered this request.',
  'error.code.siteRequestExpired': 'This request has expired.',
  'error.code.siteRequestOnlineOnly': 'Requests from the web page can only be accepted online.',
};
