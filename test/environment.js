const NodeEnvironment = require('jest-environment-node').TestEnvironment;
// Here, outside the tests' own world, the school runs on an ordinary Node.
const { startSchool } = require('../school/server');
// The school's open port would keep a worker alive after somebody ended its run.
process.on('disconnect', () => process.exit());

/** The environment of a phone, with a school of its own for each test file, at the address `SCHOOL`. */
module.exports = class PhoneEnvironment extends NodeEnvironment {
  customExportConditions = ['require', 'react-native'];

  async setup() {
    await super.setup();
    this.school = await startSchool({ control: true });
    this.global.process.env.EXPO_PUBLIC_SCHOOL = `http://localhost:${this.school.port}`;
  }

  async teardown() {
    await this.school?.close();
    await super.teardown();
  }
};
