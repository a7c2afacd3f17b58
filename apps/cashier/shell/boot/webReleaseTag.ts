/** The build that a browser runs, as the page says; none while developing. */
export function webReleaseTag(page: Pick<Document, 'querySelector'> | undefined): string | undefined {
  const build = page?.querySelector('meta[name="meradin-build"]')?.getAttribute('content') ?? '';
  return /^\d+$/.test(build) ? `cashier-web@${build}` : undefined;
}
