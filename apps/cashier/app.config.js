/** A store takes a new package only with a higher number than the last one's. */
const numberOf = (version) => version.split('.').reduce((sum, part) => sum * 1000 + Number(part), 0);

module.exports = ({ config }) => ({
  ...config,
  android: { ...config.android, versionCode: numberOf(config.version) },
});
