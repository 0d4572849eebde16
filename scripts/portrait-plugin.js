// Adds the web pages of `portrait/` to the Android and iOS projects when these are generated.
const { IOSConfig, withFinalizedMod, withXcodeProject } = require('expo/config-plugins');
const { buildPages } = require('./portrait');

const withBundle = (config) =>
  withXcodeProject(config, (project) => {
    const { modResults, modRequest } = project;
    const file = {
      filepath: 'local.bundle',
      groupName: modRequest.projectName,
      project: modResults,
      isBuildFile: true,
    };
    IOSConfig.XcodeUtils.addResourceFileToGroup(file);
    // The helper writes missing fields as the text "undefined".
    for (const reference of Object.values(modResults.pbxFileReferenceSection())) {
      for (const [field, value] of Object.entries(reference)) if (value === undefined) delete reference[field];
    }
    return project;
  });

const withPages = (config, platform) =>
  withFinalizedMod(config, [
    platform,
    async (project) => {
      await buildPages();
      return project;
    },
  ]);

module.exports = (config) => withBundle(withPages(withPages(config, 'android'), 'ios'));
