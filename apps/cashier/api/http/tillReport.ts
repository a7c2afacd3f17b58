let report: () => string | null = () => null;

/** What every request says of this till; whoever knows its queue fills it in. */
export function setTillReport(next: () => string | null): void {
  report = next;
}
export const tillReport = () => report();
