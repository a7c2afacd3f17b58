/*
 * Says which fields a queued feedback entry carries, and how they become the path and body of its
 * request.
 */
import type { FeedbackContext, NewFeedback } from '@meradin/wire/device/feedback';
import type { WriteKinds } from '../outbox/queue/kind';

export interface DeviceWrites {
  feedback: {
    category: string;
    severity: string;
    message: string;
    context: FeedbackContext;
    screenshotPath?: string;
  };
}

export const deviceWrites: WriteKinds<DeviceWrites> = {
  feedback: {
    knownIsDone: true,
    // Built from the entry alone, so a repeat carries the same event id. An empty screenshot path
    // becomes undefined.
    request: (entry) => ({
      path: '/v1/feedback',
      body: {
        category: entry.category,
        severity: entry.severity,
        message: entry.message,
        context: entry.context,
        client_event_id: entry.clientEventId,
        screenshot_path: entry.screenshotPath || undefined,
      } satisfies NewFeedback,
    }),
  },
};
