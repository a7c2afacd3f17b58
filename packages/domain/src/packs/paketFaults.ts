interface Terms {
  contents: readonly { sessions: number }[];
  valid_months?: number | null | undefined;
}

/** The fields of a package that make no sense, by the names under which the item editor marks them. */
export function paketFaults({ contents, valid_months }: Terms): string[] {
  const isCount = (value: number, most: number) => Number.isInteger(value) && value >= 1 && value <= most;
  return [
    ...(contents.length === 0 ? ['paket.contents'] : []),
    ...(contents.every(({ sessions }) => isCount(sessions, 1000)) ? [] : ['paket.sessions']),
    ...(valid_months === null || valid_months === undefined || isCount(valid_months, 120)
      ? []
      : ['paket.valid_months']),
  ];
}
