import { CONSENT_VERSION, ENROLMENT_STILLS } from '@meradin/domain/hr/faceRules';
import type { Employee, EmployeeChange, EmployeeList, NewEmployee } from '@meradin/wire/hr/employees';
import type {
  AttendanceSettings,
  HoursReport,
  NewCorrection,
  ReportDecision,
  ReviewItem,
} from '@meradin/wire/hr/hours';
import { appendUpload, type UploadPart } from '../http/appendUpload';
import { apiFetch, apiSend } from '../http/client';

const FRESH = { revalidateBootReuse: true } as const;
const of = (id: string) => encodeURIComponent(id);

export const fetchEmployees = (): Promise<EmployeeList> => apiFetch('/v1/employees', FRESH);

export const createEmployee = (employee: NewEmployee): Promise<Employee> =>
  apiSend('POST', '/v1/employees', employee);

export const changeEmployee = (id: string, change: EmployeeChange): Promise<Employee> =>
  apiSend('PATCH', `/v1/employees/${of(id)}`, change);

/** Teaches the camera somebody's face, who has agreed to it. */
export function enrolFace(id: string, stills: readonly UploadPart[]): Promise<Employee> {
  const form = new FormData();
  form.append('consent_version', CONSENT_VERSION);
  for (const [at, name] of ENROLMENT_STILLS.entries()) appendUpload(form, name, stills[at]!);
  return apiFetch(`/v1/employees/${of(id)}/face`, { method: 'POST', body: form });
}

export const eraseFace = (id: string): Promise<void> => apiSend('DELETE', `/v1/employees/${of(id)}/face`);

export const fetchHours = (query: {
  outletId: string;
  from: string;
  to: string;
  employeeId?: string;
}): Promise<HoursReport> => {
  const { outletId, from, to, employeeId } = query;
  const person = employeeId ? `&employee_id=${of(employeeId)}` : '';
  return apiFetch(`/v1/attendance/hours?outlet_id=${of(outletId)}&from=${from}&to=${to}${person}`, FRESH);
};

export const fetchReview = async (outletId: string): Promise<readonly ReviewItem[]> =>
  (await apiFetch<{ items: ReviewItem[] }>(`/v1/attendance/review?outlet_id=${of(outletId)}`, FRESH)).items;

export const postCorrection = (correction: NewCorrection): Promise<void> =>
  apiSend('POST', '/v1/attendance/corrections', correction);

export const resolveReport = (id: string, decision: ReportDecision): Promise<void> =>
  apiSend('POST', `/v1/attendance/reports/${of(id)}/resolve`, decision);

const settingsOf = (outletId: string) => `/v1/outlets/${of(outletId)}/attendance-settings`;
export const fetchAttendanceSettings = (outletId: string): Promise<AttendanceSettings> =>
  apiFetch(settingsOf(outletId), FRESH);
export const changeAttendanceSettings = (
  outletId: string,
  change: Partial<AttendanceSettings>,
): Promise<AttendanceSettings> => apiSend('PATCH', settingsOf(outletId), change);
