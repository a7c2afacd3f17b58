import type { ReportId } from '../load/reportIds';

export interface HubReport {
  id: ReportId;
  group: string;
}

export interface HubGroup {
  id: string;
  reports: readonly HubReport[];
}

/** In the order in which they are listed. */
export function groupReports(reports: readonly HubReport[]): HubGroup[] {
  const groups = new Map<string, HubReport[]>();
  for (const report of reports) groups.set(report.group, [...(groups.get(report.group) ?? []), report]);
  return [...groups].map(([id, found]) => ({ id, reports: found }));
}

export const hubColumns = (width: number): number => (width >= 960 ? 3 : width >= 600 ? 2 : 1);

/** What a group's name takes, in rows. */
const HEAD = 0.75;

/** Each group goes where there is most room, so that all of them fit one screen. */
export function layInColumns(groups: readonly HubGroup[], count: number): HubGroup[][] {
  const columns = Array.from({ length: count }, () => ({ rows: 0, groups: [] as HubGroup[] }));
  for (const group of groups) {
    const shortest = columns.reduce((best, column) => (column.rows < best.rows ? column : best));
    shortest.groups.push(group);
    shortest.rows += group.reports.length + HEAD;
  }
  return columns.map((column) => column.groups);
}
