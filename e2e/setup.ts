import { assertFreshBuild } from '../scripts/buildStamp'

/** Fails if the build is older than the source. Skipped if `APP_DIR` selects another build. */
export default function setup() {
  if (!process.env.APP_DIR) assertFreshBuild('h5')
}
