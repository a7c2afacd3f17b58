const { mkdirSync, writeFileSync } = require('node:fs');
const { dirname } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const PLUGGED_IN = 'android.hardware.usb.action.USB_DEVICE_ATTACHED';

const trusting = (isClearAllowed) => `<?xml version="1.0" encoding="utf-8"?>
<network-security-config>
  <base-config cleartextTrafficPermitted="${isClearAllowed}">
    <trust-anchors>
      <certificates src="system" />
      <certificates src="user" />
    </trust-anchors>
  </base-config>
</network-security-config>
`;

const FILES = {
  // A shop's own server has a certificate that only its tablets trust. Browsers ask for no more.
  'main/res/xml/network_security_config.xml': trusting(false),
  // Where the program is being changed, it comes from a computer without any.
  'debug/res/xml/network_security_config.xml': trusting(true),
  'debugOptimized/res/xml/network_security_config.xml': trusting(true),
  'main/res/xml/usb_printers.xml': `<?xml version="1.0" encoding="utf-8"?>
<resources>
  <usb-device class="7" />
</resources>
`,
};

/** What the written Android project lacks on the counter of a shop. */
module.exports = (config) => withFiles(withAndroidManifest(config, editManifest));

const withFiles = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      for (const [name, text] of Object.entries(FILES)) {
        const file = `${mod.modRequest.platformProjectRoot}/app/src/${name}`;
        mkdirSync(dirname(file), { recursive: true });
        writeFileSync(file, text);
      }
      return mod;
    },
  ]);

function editManifest(mod) {
  const { getMainApplicationOrThrow, getMainActivityOrThrow } = AndroidConfig.Manifest;
  getMainApplicationOrThrow(mod.modResults).$['android:networkSecurityConfig'] =
    '@xml/network_security_config';

  const activity = getMainActivityOrThrow(mod.modResults);
  // A scanner that connects would draw the till anew.
  activity.$['android:configChanges'] += '|navigation';
  // Android remembers its permission for a printer only where the activity names such devices.
  activity['intent-filter'].push({ action: [{ $: { 'android:name': PLUGGED_IN } }] });
  activity['meta-data'] = [
    ...(activity['meta-data'] ?? []),
    { $: { 'android:name': PLUGGED_IN, 'android:resource': '@xml/usb_printers' } },
  ];
  return mod;
}
