import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { ComponentType } from 'react';
import { BookingSchedule } from '../../booking/schedule/BookingSchedule';
import { ClassesTab } from './ClassesTab';

export interface ScheduleTab {
  key: 'booking' | 'kelas';
  /** Switches it on for an outlet. */
  module: OutletModuleKey;
  needs: CapabilityKey;
  component: ComponentType;
}

/** What people come for at an hour of their own, one line each: appointments, then classes. The first brings the view. */
export const scheduleTabs: readonly ScheduleTab[] = [
  { key: 'booking', module: 'booking', needs: 'booking.view', component: BookingSchedule },
  { key: 'kelas', module: 'jadwal_kelas', needs: 'kelas.attendance.record', component: ClassesTab },
];
