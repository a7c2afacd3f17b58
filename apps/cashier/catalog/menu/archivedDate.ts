/** "9 Mar", by the clock of Jakarta. Empty for what is no time. */
export function archivedDate(at: string | null | undefined): string {
  const date = new Date(at ?? '');
  if (Number.isNaN(date.getTime())) return '';
  const format = { day: 'numeric', month: 'short', timeZone: 'Asia/Jakarta' } as const;
  return new Intl.DateTimeFormat('id-ID', format).format(date);
}
