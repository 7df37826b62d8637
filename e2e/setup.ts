import { assertFreshBuild } from '../scripts/buildStamp'

/** Stops the test run if the build is outdated, unless `APP_DIR` selects another build. */
export default function setup() {
  if (!process.env.APP_DIR) assertFreshBuild('h5')
}
