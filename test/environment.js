const NodeEnvironment = require('./plain');
// Loaded outside Jest's sandbox, so that the school runs in plain Node.
const { startSchool } = require('../school/server');
const exit = () => process.exit();

/** A phone, with a local school for each test file. */
module.exports = class PhoneEnvironment extends NodeEnvironment {
  customExportConditions = ['require', 'react-native'];

  async setup() {
    await super.setup();
    // The school's open port would keep a worker alive after its run was aborted. The listener itself would, too, so it
    // is removed after each file.
    process.on('disconnect', exit);
    // The app's timers do nothing after the last test, and don't keep the process alive.
    for (const name of ['setTimeout', 'setInterval']) {
      const start = this.global[name];
      this.global[name] = (run, ...rest) => start((...args) => this.isOver || run(...args), ...rest).unref();
    }
    this.school = await startSchool({ control: true });
    this.global.process.env.EXPO_PUBLIC_SCHOOL = `http://localhost:${this.school.port}`;
  }

  async teardown() {
    this.isOver = true;
    await this.school?.close();
    process.off('disconnect', exit);
    await super.teardown();
  }
};
