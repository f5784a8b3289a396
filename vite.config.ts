import react from '@vitejs/plugin-react'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'
import { VitePWA } from 'vite-plugin-pwa'
import { publicKey } from './backend/Keys.ts'
import app from './package.json' with { type: 'json' }
import { bundledPackages } from './scripts/bundledPackages.ts'
import { fingerprints } from './scripts/fingerprints.ts'
import { sharedFiles } from './scripts/sharedFiles.ts'
import { stylesBesideLogo } from './scripts/stylesBesideLogo.ts'

/** How long the build's own parts take is of no use to whoever starts the app. */
const checks = { pluginTimings: false }

const prints = fingerprints()

export default defineConfig({
  plugins: [
    react({ compiler: true }),
    icons({ compiler: 'jsx', jsx: 'react' }),
    bundledPackages(),
    stylesBesideLogo(),
    prints.plugin,
    VitePWA({
      registerType: 'prompt',
      // The app registers it itself, since it chooses the moment of an update.
      injectRegister: null,
      manifest: {
        id: '/',
        name: 'تافيلو Tavelo',
        short_name: 'تافيلو',
        description: 'منازل للإيجار والبيع والتبادل في الجزائر',
        lang: 'ar',
        dir: 'rtl',
        display: 'standalone',
        orientation: 'portrait',
        theme_color: '#0288D1',
        background_color: '#F5F5F5',
        categories: ['lifestyle', 'travel'],
        icons: [
          { src: '/icon-192.png', sizes: '192x192', type: 'image/png' },
          { src: '/icon-512.png', sizes: '512x512', type: 'image/png' },
          { src: '/icon-maskable-512.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
        ],
      },
      // They are large, and the phone keeps them by itself.
      includeManifestIcons: false,
      workbox: {
        // Of the pictures only those of the maps: the app's icons are for the phone's own screens.
        globPatterns: ['**/*.{html,js,css,svg,webp,woff2,wasm,pbf}', 'assets/*.{png,json}', 'packages.json'],
        navigateFallbackDenylist: [/^\/(auth|rest|storage|functions|realtime)\//],
        manifestTransforms: [prints.addTo],
      },
    }),
  ],
  // The maps' workers load their engines by themselves.
  worker: { format: 'es', rolldownOptions: { checks } },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'], include: ['jsqr'] },
  define: {
    'import.meta.env.EMBEDDED_BACKEND_KEY': JSON.stringify(publicKey),
    'import.meta.env.INSTALLED_VERSION': JSON.stringify(app.version),
  },
  build: {
    // The README names them too, and index.html stops older ones.
    target: ['chrome111', 'firefox115', 'safari16.4', 'ios16.4'],
    // The engine of the maps is that large, and comes with the first map only.
    chunkSizeWarningLimit: 1200,
    rolldownOptions: {
      checks,
      output: { codeSplitting: { groups: sharedFiles } },
    },
  },
})
