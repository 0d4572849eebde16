const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm');
config.transformer.getTransformOptions = async () => ({
  // A module runs when its first name is used: screens and kit controls that are not open yet cost nothing.
  transform: { experimentalImportSupport: true, inlineRequires: true },
});
// Built modules contain these values: the cache must not return modules that were built with others.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify([require('./app.json'), settings.sort()]);
if (process.env.SCHOOL_ORIGIN) require('./scripts/one-address').forwardToSchool(config, process.env.SCHOOL_ORIGIN);

module.exports = config;
