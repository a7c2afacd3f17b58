/*
 * Turns the unpaid monthly bills into a lookup by customer and course, which the classes view asks
 * for the month to show.
 */
import { useMemo } from 'react';
import { ClassesView } from '../../classes/ClassesView';
import type { FeeOf } from '../../classes/classState';
import { isOwed } from '../../courses/payerBills';
import { useCourses } from '../../courses/useCourses';
import { monthName } from '../../kit/format/monthName';

/** The classes of a day, with what is still owed for those that are paid by the month. */
export function ClassesTab() {
  const { payers, facts } = useCourses();
  const feeOf = useMemo((): FeeOf => {
    const months = new Map<string, string>();
    for (const { enrolment, month } of payers.flatMap(({ bills }) => bills.filter(isOwed))) {
      const key = `${enrolment.participant_customer_id} ${enrolment.course_item_id}`;
      // Of several unpaid months the earliest stays, in whatever order the bills come.
      const first = months.get(key);
      if (!first || month < first) months.set(key, month);
    }
    // Null means that no unpaid bill was found for this customer and course.
    return (customerId, courseId) => {
      const month = months.get(`${customerId} ${courseId}`);
      return month ? monthName(month, facts.locale) : null;
    };
  }, [payers, facts.locale]);
  return <ClassesView feeOf={feeOf} />;
}
