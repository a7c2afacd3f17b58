import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { acked, type DrainStep, notYetSynced } from '../step';

export const drainFireCourse: DrainStep<'fireCourse'> = async (entry) => {
  const { localOrderId, courseNo } = entry;
  const orphan = notYetSynced('parent tab', localOrderId);
  if (orphan) return orphan;
  try {
    const path = `/v1/orders/${encodeURIComponent(localOrderId)}/fire-course`;
    await sendEntry(entry, 'POST', path, { course_no: courseNo });
    return acked;
  } catch (error) {
    // Fired already, by this till or another.
    return failureOutcome(error, { conflict: 'acked' });
  }
};
