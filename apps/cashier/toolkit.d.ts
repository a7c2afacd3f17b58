/** The toolkit's own word on whether an element lies inside a text. */
declare module 'react-native-web/dist/exports/Text/TextAncestorContext' {
  const TextAncestorContext: import('react').Context<boolean>;
  export default TextAncestorContext;
}

/** What the toolkit holds for a text field. */
// biome-ignore lint/suspicious/noReactNativeDeepImports: it has no public way
declare module 'react-native/Libraries/Components/TextInput/TextInputState' {
  const TextInputState: { unregisterInput(field: import('react-native').HostInstance): void };
  export default TextInputState;
}
