/** Somebody's work, up to but not including `until`. All times are in UTC. */
export interface WorkTime {
  staff_id: string;
  from: string;
  until: string;
}

export interface BusyTime extends WorkTime {
  /** The appointment, class or other record that takes the time. */
  of: string;
}

export interface BusySpan {
  outletId: string;
  from: string;
  until: string;
  now: string;
}
