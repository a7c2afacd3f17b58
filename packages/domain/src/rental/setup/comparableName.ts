/** A name as people compare names: letter case and extra spaces don't tell two apart. */
export function comparableName(name: string): string {
  return name.trim().replace(/\s+/g, ' ').toLocaleLowerCase('id-ID');
}
