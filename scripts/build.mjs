// Builds the app for a server, which may also answer for the services.
import { buildFor } from './production.mjs'

await buildFor(/^((https?|wss?):\/)?\/\w/)
