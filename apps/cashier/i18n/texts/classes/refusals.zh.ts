/*
 * Chinese messages for refused classes and schedules.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Only the sentences are translated; the codes stay as they are.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.classFull': '该课程已满。',
  'error.code.classInstructorBusy': '教练在该时段已有安排。',
  'error.code.classTemplateInvalid': '课程安排不完整，请检查。',
  'error.code.classItemInvalid': '请选择正确的课程项目。',
};
