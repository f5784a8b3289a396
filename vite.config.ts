import react from '@vitejs/plugin-react'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'

/** Where the backend listens while the sources are served with hot reload. */
const backend = process.env.BACKEND_ADDRESS

export default defineConfig({
  plugins: [react({ compiler: true }), icons({ compiler: 'jsx', jsx: 'react' })],
  build: { target: 'es2023' },
  server: {
    host: '127.0.0.1',
    proxy: backend ? { '^/(rest|auth|storage|functions|realtime)/v1': { target: backend, ws: true } } : undefined,
  },
})
