/** Metro gathers every module of a folder whose name matches. */
interface RequireContext {
  keys: () => string[];
  // biome-ignore lint/suspicious/noExplicitAny: the caller knows what its folder holds
  (name: string): any;
}

declare const require: {
  // biome-ignore lint/suspicious/noExplicitAny: for modules that only a development build holds
  (name: string): any;
  context: (folder: string, recursive: boolean, match: RegExp) => RequireContext;
};
