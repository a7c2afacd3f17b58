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

/** One group heads each column, the others go where the longest column stays short: all are to fit one screen. */
export function layInColumns(groups: readonly HubGroup[], count: number): HubGroup[][] {
  const heads = Array.from({ length: count }, (_, at) => groups.slice(at, at + 1));
  return groups
    .slice(count)
    .reduce<HubGroup[][][]>(
      (ways, group) =>
        ways.flatMap((columns) =>
          columns.map((_, to) => columns.map((column, at) => (at === to ? [...column, group] : column))),
        ),
      [heads],
    )
    .reduce((best, way) => (longestOf(way) < longestOf(best) ? way : best));
}

const longestOf = (columns: readonly (readonly HubGroup[])[]) =>
  Math.max(...columns.map((column) => column.reduce((rows, { reports }) => rows + reports.length + HEAD, 0)));
