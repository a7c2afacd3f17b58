/*
 * Chinese messages for refused course enrolments and make-up classes.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * item and session are easily confused: item means that the make-up is of another course, session
 * that this particular lesson can't be used.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.kursusSlotFull': '该课程班已满。',
  'error.code.courseTakenAlready': '该学员已参加那门课程。',
  'error.code.kursusMakeupInvalid': '无法安排这次补课。',
  'error.code.kursusMakeupInvalid.not_excused': '只有请过假的缺课才能补。',
  'error.code.kursusMakeupInvalid.not_allowed': '该课程不提供补课。',
  'error.code.kursusMakeupInvalid.item': '补课须是同一课程。',
  'error.code.kursusMakeupInvalid.session': '该节课不能用于补课。',
  'error.code.kursusMakeupInvalid.window': '已超过补课期限。',
  'error.code.kursusMakeupInvalid.repeat': '这次缺课已经补过了。',
};
