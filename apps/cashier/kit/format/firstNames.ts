const NAMED = 3;

/** The first names of a longer list, and how many more there are. */
export function firstNames(names: readonly string[], between = ' · '): string {
  const more = names.length - NAMED;
  return [...names.slice(0, NAMED), ...(more > 0 ? [`+${more}`] : [])].join(between);
}
